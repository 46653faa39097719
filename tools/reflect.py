#!/usr/bin/python3
"""Describes the classes of one folder's headers (fields, operations, constants) to the program itself.

  reflect.py --root ROOT --out DIR --folder engine

writes DIR/engine.base.Math.reflect.cpp for engine/base/Math.h, and so on; see engine/reflect/Type.h.
"""
import argparse
import os
import subprocess
import sys

from clang.cindex import (AccessSpecifier, AvailabilityKind, CursorKind, Diagnostic, Index, StorageClass, TypeKind,
                          conf)

PLAIN = {TypeKind.BOOL, TypeKind.CHAR_S, TypeKind.SCHAR, TypeKind.UCHAR, TypeKind.SHORT, TypeKind.USHORT,
         TypeKind.INT, TypeKind.UINT, TypeKind.LONG, TypeKind.ULONG, TypeKind.LONGLONG, TypeKind.ULONGLONG,
         TypeKind.FLOAT, TypeKind.DOUBLE}
# Standard classes that the kinds cover, with the number of their arguments that count.
HOLDERS = {'vector': 1, 'array': 1, 'optional': 1, 'map': 2, 'unordered_map': 2}
CLASSES = {CursorKind.CLASS_DECL, CursorKind.STRUCT_DECL}
TEXTS = {'std::basic_string_view<char>', 'const char *', 'std::filesystem::path'}
MOVE_ONLY = ('std::unique_ptr<', 'std::atomic', 'std::mutex', 'std::recursive_mutex', 'std::shared_mutex',
             'std::condition_variable', 'std::thread', 'std::jthread')

problems = []


def refuse(cursor, text):
    where = cursor.location
    problems.append(f'{where.file}:{where.line}:{where.column}: error: {text}')


class Value:
    """A type that can be held in memory and described: its C++ name and the headers it needs."""

    def __init__(self, name, headers=()):
        self.name = name
        self.headers = headers


class Argument:
    """An argument of an operation: how it is declared, held in memory and handed on."""

    def __init__(self, declared, held, hand, is_output=False, is_text=False, moves=False):
        self.declared = declared
        self.held = held
        self.hand = hand  # makes the argument from a pointer to the held value
        self.is_output = is_output
        self.is_text = is_text
        self.moves = moves


class Result:
    def __init__(self, declared, held, hold='%s', give='return %s;'):
        self.declared = declared
        self.held = held
        self.hold = hold  # makes the held value from what the operation returns
        self.give = give  # returns the held value that a replacement gave


class Operation:
    def __init__(self, cursor, owner, arguments, result):
        self.cursor = cursor
        self.owner = owner
        self.name = cursor.spelling
        self.arguments = arguments
        self.result = result
        self.is_static = cursor.is_static_method()
        self.is_virtual = cursor.is_virtual_method()
        self.is_pure = cursor.is_pure_virtual_method()
        # Called without its last arguments, which have defaults.
        self.is_short = len(arguments) < len(list(cursor.get_arguments()))
        self.index = 0
        self.slot = None

    def key(self):
        const = ' const' if self.cursor.is_const_method() else ''
        return self.name + '(' + ','.join(a.declared for a in self.arguments) + ')' + const


class Class:
    def __init__(self, cursor, reader):
        self.cursor = cursor
        self.qualified = qualified(cursor)
        self.is_enum = cursor.kind == CursorKind.ENUM_DECL
        children = list(cursor.get_children())
        self.is_scripted = any(c.kind == CursorKind.TYPE_ALIAS_DECL and c.spelling == 'ScriptedClass'
                               for c in children)
        self.children = children
        self.headers = set()
        self.fields, self.operations, self.constants = [], [], []
        self.reader = reader
        self.is_read = False
        self.copies = None

    def read(self):
        if self.is_read:
            return self
        self.is_read = True
        if self.is_enum:
            self.constants = [(c.spelling, None) for c in self.children if c.kind == CursorKind.ENUM_CONSTANT_DECL]
            return self
        for child in self.children:
            is_private = child.access_specifier != AccessSpecifier.PUBLIC
            if is_private and not self.is_scripted or is_marked(child, 'not reflected'):
                continue
            if child.kind == CursorKind.FIELD_DECL:
                self.read_field(child, is_private)
            elif child.kind == CursorKind.VAR_DECL:
                self.read_constant(child)
            elif child.kind == CursorKind.CXX_METHOD and not child.spelling.startswith('operator'):
                self.read_operation(child)
        self.read_instance()
        self.number_operations()
        return self

    def read_instance(self):
        """Bases that are templates are not described, but their static inst() belongs to each class."""
        for base in bases_of(self.cursor):
            for child in base.get_children() if base.kind == CursorKind.CLASS_TEMPLATE else []:
                if child.spelling == 'inst' and child.is_static_method():
                    value = Value(self.qualified + ' *', (self.reader.file_of(self.cursor),))
                    self.operations.append(Operation(child, self, [], Result(value.name, value)))
                    return

    def read_field(self, cursor, is_private):
        if cursor.is_bitfield() or not cursor.spelling or cursor.type.is_const_qualified():
            return
        value = self.reader.value(cursor.type)
        if value:
            self.headers |= set(value.headers)
            marks = ['kSecret'] if is_marked(cursor, 'secret') else []
            self.fields.append((cursor.spelling, marks + (['kPrivate'] if is_private else [])))

    def read_constant(self, cursor):
        if not cursor.type.is_const_qualified():
            return
        kind = cursor.type.get_canonical().spelling.replace('const ', '', 1)
        if kind in ('char *const', 'std::basic_string_view<char>'):
            self.constants.append((cursor.spelling, 'text'))
        elif cursor.type.get_canonical().kind in PLAIN or cursor.type.get_canonical().kind == TypeKind.ENUM:
            self.constants.append((cursor.spelling, 'number'))

    def read_operation(self, cursor):
        if cursor.availability == AvailabilityKind.NOT_AVAILABLE:
            return
        if self.is_scripted and not cursor.is_static_method() and not cursor.is_virtual_method():
            refuse(cursor, f'{self.qualified} is SCRIPTED, so {cursor.spelling} has to be virtual')
            return
        operation = self.reader.operation(cursor, self)
        if not operation:
            return
        self.operations.append(operation)
        for given in range(len(operation.arguments) - 1, -1, -1):
            if not any(c.kind.is_expression() for c in list(cursor.get_arguments())[given].get_children()):
                break
            self.operations.append(Operation(cursor, self, operation.arguments[:given], operation.result))

    def number_operations(self):
        """By name, so that overloads stand together and share a slot."""
        seen = {}
        for operation in self.operations:
            key = operation.key().removesuffix(' const')
            if key not in seen or not operation.is_short and not operation.cursor.is_const_method():
                seen[key] = operation
        self.operations = sorted(seen.values(), key=lambda o: o.name)
        names = sorted({o.name for o in self.operations if self.is_scripted and o.is_virtual and not o.is_pure})
        for index, operation in enumerate(self.operations):
            operation.index = index
            if operation.name in names and operation.is_virtual and not operation.is_pure:
                operation.slot = names.index(operation.name)

    def bases(self):
        return [base for base in bases_of(self.cursor) if base.kind != CursorKind.CLASS_TEMPLATE]

    def can_copy(self):
        """Whether the class has a copy constructor that compiles."""
        if self.copies is None:
            self.copies = True
            constructors = [c for c in self.children if c.kind == CursorKind.CONSTRUCTOR]
            copying = [c for c in constructors if c.is_copy_constructor()]
            if copying:
                self.copies = all(c.availability != AvailabilityKind.NOT_AVAILABLE for c in copying)
            elif any(c.is_move_constructor() for c in constructors):
                self.copies = False
            else:
                parts = [c.type for c in self.children
                         if c.kind in (CursorKind.FIELD_DECL, CursorKind.CXX_BASE_SPECIFIER)]
                self.copies = all(self.reader.can_copy(p.get_canonical()) for p in parts)
        return self.copies

    def is_a(self, name):
        return self.qualified == name or any(self.reader.is_a(base, name) for base in self.bases())


def bases_of(cursor):
    """The base classes; those that are templates are followed by their own ones."""
    for child in cursor.get_children():
        if child.kind == CursorKind.CXX_BASE_SPECIFIER:
            base = child.type.get_canonical().get_declaration()
            template = conf.lib.clang_getSpecializedCursorTemplate(base) or base
            yield template
            if template.kind == CursorKind.CLASS_TEMPLATE:
                yield from bases_of(template)


def is_marked(cursor, mark):
    return any(c.kind == CursorKind.ANNOTATE_ATTR and c.spelling == mark for c in cursor.get_children())


def bare(type):
    """The type's name without a const of its own."""
    if type.kind == TypeKind.POINTER:
        return type.spelling.removesuffix('const')
    return type.spelling.removeprefix('const ')


def qualified(cursor):
    names = []
    while cursor and cursor.kind != CursorKind.TRANSLATION_UNIT:
        names.append(cursor.spelling)
        cursor = cursor.semantic_parent
    return '::'.join(reversed(names))


class Reader:
    """Knows all classes of the parsed headers and which C++ types can be described."""

    def __init__(self, root):
        self.root = root
        self.classes = {}  # qualified name -> Class
        self.values = {}
        self.files = {}

    def file_of(self, cursor):
        file = cursor.location.file
        if file is None:
            return None
        if file.name not in self.files:
            path = os.path.relpath(file.name, self.root)
            self.files[file.name] = None if path.startswith('..') or path == 'all.cpp' else path
        return self.files[file.name]

    def find_classes(self, cursor, is_open=True):
        for child in cursor.get_children():
            if self.file_of(child) is None or not child.spelling:
                continue
            if child.kind == CursorKind.NAMESPACE:
                self.find_classes(child)
            elif child.kind in CLASSES or child.kind == CursorKind.ENUM_DECL:
                if (cursor.kind == CursorKind.TRANSLATION_UNIT or not child.is_definition() or
                        '(' in child.spelling or child.type.get_num_template_arguments() > 0 or
                        is_marked(child, 'not reflected')):
                    continue
                if child.access_specifier in (AccessSpecifier.PRIVATE, AccessSpecifier.PROTECTED) and not is_open:
                    continue
                found = Class(child, self)
                self.classes[found.qualified] = found
                if not found.is_enum:
                    self.find_classes(child, found.is_scripted)

    def is_a(self, cursor, name):
        found = self.classes.get(qualified(cursor))
        return found is not None and found.is_a(name)

    def can_copy(self, type):
        name = bare(type)
        if name.startswith(MOVE_ONLY):
            return False
        if name.startswith(('std::vector<', 'std::array<', 'std::optional<', 'std::map<', 'std::unordered_map<')):
            return all(self.can_copy(type.get_template_argument_type(i).get_canonical())
                       for i in range(type.get_num_template_arguments()))
        found = self.classes.get(name)
        return not found or found.is_enum or found.can_copy()

    def described(self, type):
        """The described class or enumeration that a canonical type names."""
        declaration = type.get_declaration()
        if type.get_num_template_arguments() > 0 or self.file_of(declaration) is None:
            return None
        found = self.classes.get(qualified(declaration))
        return found and Value(found.qualified, (self.file_of(found.cursor),))

    def value(self, type):
        type = type.get_canonical()
        name = bare(type)
        if name not in self.values:
            self.values[name] = self.make_value(type, name)
        return self.values[name]

    def make_value(self, type, name):
        if type.kind in PLAIN or type.kind == TypeKind.VOID or name == 'std::basic_string<char>':
            return Value(name)
        if type.kind == TypeKind.ENUM:
            return self.described(type)
        if type.kind == TypeKind.POINTER:
            return self.holder('%s *', type.get_pointee())
        if type.kind != TypeKind.RECORD:
            return None
        template, _, _ = name.partition('<')
        if template == 'engine::Ref':
            return self.holder('engine::Ref<%s>', type.get_template_argument_type(0))
        if template == 'std::shared_ptr':
            return self.holder('std::shared_ptr<%s>', type.get_template_argument_type(0))
        if template == 'std::function':
            return self.function(type.get_template_argument_type(0), name)
        count = HOLDERS.get(template.removeprefix('std::'), 0) if template.startswith('std::') else 0
        if not count:
            return self.described(type)
        parts = [self.value(type.get_template_argument_type(i)) for i in range(count)]
        if None in parts or name.startswith('std::vector<bool'):
            return None
        return Value(name, sum((tuple(p.headers) for p in parts), ()))

    def holder(self, pattern, pointee):
        found = self.described(pointee) if pointee.kind == TypeKind.RECORD else None
        const = 'const ' if pointee.is_const_qualified() else ''
        return found and Value(pattern % (const + found.name), found.headers)

    def function(self, signature, name):
        headers = ()
        for part in [signature.get_result(), *signature.argument_types()]:
            if part.kind == TypeKind.LVALUEREFERENCE:
                part = part.get_pointee()
            value = self.value(part)
            if not value:
                return None
            headers += tuple(value.headers)
        return Value(name, headers)

    def argument(self, type):
        type = type.get_canonical()
        declared = type.spelling
        inner = type.get_pointee() if type.kind == TypeKind.LVALUEREFERENCE else type
        is_const = inner.is_const_qualified()
        name = bare(inner)
        if name in TEXTS and (is_const or inner is type):
            hand = '(%s).c_str()' if name == 'const char *' else name + '(%s)'
            return Argument(declared, Value('std::string'), hand % '*static_cast<std::string*>(%s)', is_text=True)
        value = self.value(inner)
        if not value or value.name == 'void':
            return None
        by_value = inner is type
        if by_value and not self.can_copy(inner):
            return None
        is_output = not by_value and not is_const and not self.is_a(inner.get_declaration(), 'engine::Object')
        const = 'const ' if is_const and inner.kind != TypeKind.POINTER else ''
        hand = f'*static_cast<{const}{value.name}*>(%s)'
        return Argument(declared, value, hand, is_output=is_output, moves=by_value and inner.kind == TypeKind.RECORD)

    def operation(self, cursor, owner):
        arguments = [self.argument(a.type) for a in cursor.get_arguments()]
        result = self.result(cursor.result_type)
        if None in arguments or not result or cursor.type.is_function_variadic():
            return None
        owner.headers |= {h for a in arguments for h in a.held.headers} | set(result.held.headers)
        return Operation(cursor, owner, arguments, result)

    def result(self, type):
        type = type.get_canonical()
        inner = type.get_pointee() if type.kind == TypeKind.LVALUEREFERENCE else type
        is_const = inner.is_const_qualified()
        name = bare(inner)
        is_reference = inner is not type
        if name in TEXTS and not is_reference:
            give = {'std::filesystem::path': 'return %s;', 'const char *': 'return Kept(%s).c_str();'}
            return Result(type.spelling, Value('std::string'), 'ToString(%s)', give.get(name, 'return Kept(%s);'))
        if is_reference and (not is_const or self.is_a(inner.get_declaration(), 'engine::Object')):
            pointer = self.holder('%s *', inner) if inner.kind == TypeKind.RECORD else None
            return pointer and Result(type.spelling, pointer, '&%s', 'if (auto* given = %s) return *given;')
        value = self.value(inner)
        if not value or is_reference and not self.can_copy(inner):
            return None
        return Result(type.spelling, value, give='return Kept(%s);' if is_reference else 'return %s;')


class Writer:
    """Writes the description of one class."""

    def __init__(self, found, reader):
        self.found = found.read()
        self.reader = reader
        self.lines = []

    def write(self):
        found = self.found
        name = found.qualified
        parts = [] if found.is_enum else self.write_base()
        self.put(f'template <>', f'struct Reflected<{name}> {{', f'  using Self = {name};')
        if found.fields:
            self.write_fields()
            parts.append('.fields = fields')
        if found.operations:
            self.write_operations()
            parts.append('.methods = methods')
        if found.constants:
            self.write_constants()
            parts.append('.constants = constants')
        if not found.is_enum:
            parts += self.write_class()
        parts = ''.join(f',\n    {p}' for p in parts)
        self.put('  static const TypeInfo info;', '};',
                 f'const TypeInfo Reflected<{name}>::info = {{',
                 f'    .name = "{self.short_name()}",', f'    .qualified = "{name}",',
                 f'    .header = "{self.reader.file_of(found.cursor)}",', f'    .type = &kType<{name}>{parts}}};', '')
        return self.lines

    def put(self, *lines):
        self.lines += lines

    def short_name(self):
        names, cursor = [], self.found.cursor
        while cursor.kind != CursorKind.NAMESPACE:
            names.append(cursor.spelling)
            cursor = cursor.semantic_parent
        return '::'.join(reversed(names))

    def by_name(self, names):
        return sorted(range(len(names)), key=lambda i: names[i])

    def write_fields(self):
        self.put('  static constexpr FieldInfo fields[] = {')
        order = self.by_name([f[0] for f in self.found.fields])
        for (field, marks), place in zip(self.found.fields, order):
            marks = ' | '.join(marks) or '0'
            self.put(f'      {{"{field}", &kType<decltype(Self::{field})>, offsetof(Self, {field}), {marks}, {place}}},')
        self.put('  };')

    def write_constants(self):
        self.put('  static constexpr ConstantInfo constants[] = {')
        order = self.by_name([c[0] for c in self.found.constants])
        for (constant, kind), place in zip(self.found.constants, order):
            value = f'Self::{constant}'
            facts = {None: f'&kType<Self>, nullptr, int64_t({value}), nullptr',
                     'number': f'&kType<std::remove_const_t<decltype({value})>>, &{value}, int64_t({value}), nullptr',
                     'text': f'&kType<std::string>, nullptr, 0, std::string_view({value}).data()'}[kind]
            self.put(f'      {{"{constant}", {facts}, {place}}},')
        self.put('  };')

    def write_operations(self):
        types, starts = [], []
        for operation in self.found.operations:
            starts.append(len(types))
            types += [f'&kType<{a.held.name}>' for a in operation.arguments]
            self.write_call(operation)
        if types:
            self.put('  static constexpr const Type* types[] = {', '      ' + ', '.join(types) + '};')
        self.put('  static constexpr MethodInfo methods[] = {')
        for operation, start in zip(self.found.operations, starts):
            count = len(operation.arguments)
            span = f'{{types + {start}, {count}}}' if count else '{}'
            outputs = sum(1 << i for i, a in enumerate(operation.arguments) if a.is_output)
            slot = 'nullptr' if operation.slot is None else f'&kSlot<Self, {operation.slot}>'
            self.put(f'      {{"{operation.name}", &kType<{operation.result.held.name}>, {span}, {outputs}, '
                     f'{str(operation.is_static).lower()}, Call{operation.index}, {slot}}},')
        self.put('  };')

    def write_call(self, operation):
        arguments = ', '.join(a.hand % f'a[{i}]' for i, a in enumerate(operation.arguments))
        held = operation.result.held.name
        give = '%s;' if held == 'void' else f'::new (r) {held_name(held)}({operation.result.hold});'
        target = 'Self::' if operation.is_static else 'self->'
        body = give % f'{target}{operation.name}({arguments})'
        names = ['' if operation.is_static else 'o', 'a' if operation.arguments else '',
                 '' if held == 'void' else 'r', 'original' if operation.is_virtual else '']
        self.put(f'  static void Call{operation.index}(void* {names[0]}, void** {names[1]}, void* {names[2]}, '
                 f'bool {names[3]}) {{')
        if not operation.is_static:
            self.put('    Self* self = static_cast<Self*>(o);')
        if operation.is_pure:
            self.put(f'    if (original) return NoBody(kType<{held}>, {names[2] or "nullptr"});')
        elif operation.is_virtual:
            own = give % f'self->Self::{operation.name}({arguments})'
            self.put(f'    if (original) {{', f'      {own}', '      return;', '    }')
        self.put(f'    {body}', '  }')

    def write_base(self):
        base = self.first_base(self.found)
        if not base:
            return []
        self.found.headers.add(self.reader.file_of(base.cursor))
        return [f'.base = &InfoOf<{base.qualified}>', f'.baseOffset = BASE_OFFSET(Self, {base.qualified})']

    def write_class(self):
        found = self.found
        parts = []
        made = 'Self'
        if found.is_scripted:
            self.write_made()
            made = 'Made'
        parts += [f'.create = Creator<Self, {made}>()', '.toObject = Upcast<Self>()']
        if found.is_scripted:
            parts.append('.scripted = true')
        if found.is_a('engine::Component'):
            parts.append('.hooks = HooksOf<Self>()')
        if found.is_scripted:
            parts.append('.constructor = &kSlot<Self, -1>')
        return parts

    def first_base(self, found):
        for base in found.bases():
            described = self.reader.classes.get(qualified(base))
            if described:
                return described
        return None

    def replaceable(self):
        """Each virtual operation with a body in a scripted class that is the last to override it."""
        seen, result = set(), []

        def visit(found):
            for operation in found.read().operations:
                if operation.is_virtual and not operation.is_short and operation.key() not in seen:
                    seen.add(operation.key())
                    if operation.slot is not None:
                        result.append(operation)
            for base in found.bases():
                if qualified(base) in self.reader.classes:
                    visit(self.reader.classes[qualified(base)])

        visit(self.found)
        return result

    def write_made(self):
        self.put('  struct Made final : Self {')
        for operation in self.replaceable():
            self.write_override(operation)
        self.put('  };')

    def write_override(self, operation):
        owner = operation.owner.qualified
        self.found.headers.add(self.reader.file_of(operation.owner.cursor))
        declared = ', '.join(f'{a.declared} a{i}' for i, a in enumerate(operation.arguments))
        const = ' const' if operation.cursor.is_const_method() else ''
        result = operation.result
        self.put(f'    {result.declared} {operation.name}({declared}){const} override {{',
                 f'      if (kSlot<{owner}, {operation.slot}>.function) [[unlikely]] {{')
        held = []
        for i, argument in enumerate(operation.arguments):
            held.append(f'Address(a{i})')
            if argument.is_text:
                self.put(f'        std::string t{i}(a{i});')
                held[-1] = f'&t{i}'
        values = 'nullptr'
        if held:
            self.put(f'        void* values[] = {{{", ".join(held)}}};')
            values = 'values'
        call = (f'Replaced<{result.held.name}>(kSlot<{owner}, {operation.slot}>, {operation.index}, '
                f'Address<{owner}>(*this), {values})')
        self.put(f'        {result.give % call}', '      }')
        handed = ', '.join(f'std::move(a{i})' if a.moves else f'a{i}' for i, a in enumerate(operation.arguments))
        self.put(f'      return {owner}::{operation.name}({handed});', '    }')


def held_name(name):
    """As it stands after `new`: a pointer type needs parentheses."""
    return f'std::type_identity_t<{name}>' if name.endswith('*') else name


def flags():
    libraries = ['sdl2', 'SDL2_mixer', 'freetype2', 'harfbuzz', 'lua5.4']
    found = subprocess.run(['pkg-config', '--cflags-only-I', *libraries], capture_output=True, text=True)
    return found.stdout.split()


def write_changed(path, text):
    try:
        with open(path) as file:
            if file.read() == text:
                return
    except OSError:
        pass
    with open(path, 'w') as file:
        file.write(text)


def main():
    parser = argparse.ArgumentParser()
    for name in ['--root', '--out', '--folder']:
        parser.add_argument(name, required=True)
    options = parser.parse_args()
    root = os.path.abspath(options.root)
    headers = sorted(os.path.relpath(os.path.join(folder, name), root)
                     for folder, _, names in os.walk(os.path.join(root, options.folder))
                     for name in names if name.endswith('.h'))
    if not headers:
        return 0
    everything = os.path.join(root, 'all.cpp')
    text = ''.join(f'#include "{header}"\n' for header in headers)
    unit = Index.create().parse(everything, ['-xc++', '-std=c++20', '-DREFLECTING', f'-I{root}', *flags()],
                                unsaved_files=[(everything, text)], options=0x40)
    errors = [d for d in unit.diagnostics if d.severity >= Diagnostic.Error]
    for error in errors:
        where = error.location
        print(f'{where.file}:{where.line}:{where.column}: error: {error.spelling}', file=sys.stderr)
    if errors:
        return 1

    reader = Reader(root)
    reader.find_classes(unit.cursor)
    by_header = {header: [] for header in headers}
    for found in reader.classes.values():
        header = reader.file_of(found.cursor)
        if header in by_header:
            by_header[header].append(found)
    os.makedirs(options.out, exist_ok=True)
    files = {}
    for header, classes in by_header.items():
        lines, includes = [], {header}
        for found in classes:
            lines += Writer(found, reader).write()
            includes |= found.headers
        files[header] = lines, includes, classes
    if problems:
        print('\n'.join(problems), file=sys.stderr)
        return 1
    for header, (lines, includes, classes) in files.items():
        text = ''
        if classes:
            text = ''.join(f'#include "{i}"\n' for i in sorted(includes) + ['engine/reflect/Generated.h'])
            infos = ', '.join(f'&Reflected<{c.qualified}>::info' for c in classes)
            text += '\nnamespace engine {\n\n' + '\n'.join(lines)
            text += f'\nREFLECTED_TYPES = {{{infos}}};\n\n}}  // namespace engine\n'
        name = header.removesuffix('.h').replace('/', '.') + '.reflect.cpp'
        write_changed(os.path.join(options.out, name), text or '// Nothing to describe.\n')
    return 0


if __name__ == '__main__':
    sys.exit(main())
