#!/usr/bin/python3
"""Describes the classes of one folder's headers to the program itself (see engine/reflect/Type.h).

Every class and enumeration in a named namespace is described: its public fields, operations and constants, as far as
Type can hold their types. A constructor of the client's that takes values is a static operation "New". A constant of
another type is shown as what its operation ForScripts gives. NOT_REFLECTED before a field or operation, or after the word
`class`, leaves it out. SECRET before a field keeps its value out of the log. PROPERTY before an operation without
arguments lets scripts read it like a field: x.endTime.

A class with the line SCRIPTED shows its private members as well, and scripts can replace its operations. For this
 - every operation is virtual and none final, but for static ones, templates, operators and constructors;
 - it has a constructor without arguments, unless it is abstract;
 - objects are made with New<T>() or Make<T>() in place of new.
What it inherits unchanged is replaced in the class that holds the body, or for the objects of one class alone.

The first described base is the class's base. What templates and further bases bring counts as the class's own: inst()
of a singleton is found in the singleton itself. An operation with default arguments is listed once for each number of
arguments that it takes.
"""
import argparse
import functools
import itertools
import os
import re
import subprocess
import sys
from dataclasses import dataclass, field, replace

from clang.cindex import (AccessSpecifier, AvailabilityKind, CursorKind, Diagnostic, Index, TLSKind,
                          TranslationUnit)

NUMBERS = {'bool', 'char', 'signed char', 'unsigned char', 'short', 'unsigned short', 'int', 'unsigned int', 'long',
           'unsigned long', 'long long', 'unsigned long long', 'float', 'double'}
STRING = 'std::basic_string<char>'
VIEW = 'std::basic_string_view<char>'
PATH = 'std::filesystem::path'
# Class templates that can be looked into, and how many of their arguments are types of content.
HOLDERS = {'std::vector': 1, 'std::array': 1, 'std::optional': 1, 'std::map': 2, 'std::unordered_map': 2,
           'game::Table': 1, 'game::RowsByKey': 1, 'game::Dictionary': 2}
MOVE_ONLY = ('std::unique_ptr', 'std::atomic', 'std::mutex', 'std::recursive_mutex', 'std::shared_mutex',
             'std::condition_variable', 'std::thread', 'std::jthread')

# Each may use those before it.
LAYERS = ('engine', 'client', 'server')

problems = []


def refuse(cursor, text):
    where = cursor.location
    problems.append(f'{where.file}:{where.line}:{where.column}: error: {text}')


# ---- Names of types as libclang spells them: "const std::vector<game::Item> &"

def split(text):
    """The parts between the commas that stand in no bracket."""
    parts, depth, start = [], 0, 0
    for at, letter in enumerate(text):
        if letter in '<(':
            depth += 1
        elif letter in '>)':
            depth -= 1
        elif letter == ',' and depth == 0:
            parts.append(text[start:at].strip())
            start = at + 1
    return parts + [text[start:].strip()] if text.strip() else []


@functools.cache
def template(name):
    """"std::map<int, float>" as "std::map" and ["int", "float"]."""
    head, bracket, rest = name.partition('<')
    return head, split(rest[:-1]) if bracket and rest.endswith('>') else []


@functools.cache
def signature(name):
    """"int (float, bool) const" as "int", ["float", "bool"] and "const"."""
    depth = 0
    for at, letter in enumerate(name):
        if letter == '(' and depth == 0:
            end = name.rindex(')')
            return name[:at].strip(), split(name[at + 1:end]), name[end + 1:].strip()
        depth += (letter == '<') - (letter == '>')
    return name, [], ''


@functools.cache
def referred(name):
    """The type that a reference leads to, or the type itself; whether it is a reference; whether to a constant."""
    inner = name.removesuffix('&').rstrip()
    if re.search(r'\*(const)?$', inner):
        return inner.removesuffix('const'), inner != name, inner.endswith('const')
    return inner.removeprefix('const '), inner != name, inner.startswith('const ')


def spelled(type):
    """The type's full name, without the length that std::span writes for "any"."""
    return type.get_canonical().spelling.replace(', 18446744073709551615', '')


# ---- What the headers say

@dataclass
class Member:
    name: str
    type: str  # of an operation: its signature
    cursor: object
    marks: list = field(default_factory=list)
    is_static: bool = False
    is_virtual: bool = False
    is_pure: bool = False
    varies: bool = False  # a static field, no constant
    is_property: bool = False
    defaults: int = 0  # how many arguments can be left out
    is_constructor: bool = False


@dataclass
class Class:
    name: str
    cursor: object
    header: str
    is_template: bool = False
    is_enum: bool = False
    is_scripted: bool = False
    is_final: bool = False
    bases: list = field(default_factory=list)
    fields: list = field(default_factory=list)
    operations: list = field(default_factory=list)
    constants: list = field(default_factory=list)
    contents: list = field(default_factory=list)  # the types of all fields, of hidden ones too
    copies: bool = None  # None where the compiler decides
    has_default: bool = True


class Reader:
    """Reads the project's classes out of a translation unit."""

    def __init__(self, root, unit):
        self.root = root
        self.classes = {}
        self.files = {}
        self.find_classes(unit.cursor, True)

    def header(self, cursor):
        file = cursor.location.file
        return file and self.header_path(file.name)

    def header_path(self, name):
        """From the project's root; None for what lies outside."""
        if name not in self.files:
            path = os.path.relpath(name, self.root)
            self.files[name] = None if path.startswith('..') else path
        return self.files[name]

    def find_classes(self, scope, shows_private):
        is_namespace = scope.kind == CursorKind.NAMESPACE
        for cursor in scope.get_children():
            kind = cursor.kind
            if kind == CursorKind.NAMESPACE:
                if cursor.spelling and self.header(cursor):
                    self.find_classes(cursor, True)
            elif kind in (CursorKind.CLASS_DECL, CursorKind.STRUCT_DECL, CursorKind.ENUM_DECL,
                          CursorKind.CLASS_TEMPLATE):
                if scope.kind == CursorKind.TRANSLATION_UNIT or not cursor.is_definition():
                    continue
                if not self.header(cursor) or not re.fullmatch(r'\w+', cursor.spelling):
                    continue
                is_open = is_namespace or shows_private or cursor.access_specifier == AccessSpecifier.PUBLIC
                if is_open and cursor.type.get_num_template_arguments() <= 0:
                    self.read_class(cursor)

    def read_class(self, cursor):
        names, outer = [cursor.spelling], cursor.semantic_parent
        while outer.kind != CursorKind.TRANSLATION_UNIT:
            names.insert(0, outer.spelling)
            outer = outer.semantic_parent
        found = Class('::'.join(names), cursor, self.header(cursor), is_template=cursor.kind == CursorKind.CLASS_TEMPLATE,
                      is_enum=cursor.kind == CursorKind.ENUM_DECL)
        children = list(cursor.get_children())
        kinds = [c.kind for c in children]
        if any(k == CursorKind.ANNOTATE_ATTR and c.spelling == 'not reflected' for k, c in zip(kinds, children)):
            return
        found.is_final = CursorKind.CXX_FINAL_ATTR in kinds
        found.is_scripted = any(k == CursorKind.TYPE_ALIAS_DECL and c.spelling == 'ScriptedClass'
                                for k, c in zip(kinds, children))
        self.classes[found.name] = found
        readers = {CursorKind.CXX_BASE_SPECIFIER: self.read_base, CursorKind.FIELD_DECL: self.read_field,
                   CursorKind.VAR_DECL: self.read_constant, CursorKind.CXX_METHOD: self.read_operation,
                   CursorKind.ENUM_CONSTANT_DECL: self.read_enumerator, CursorKind.CONSTRUCTOR: self.read_constructor}
        for kind, child in zip(kinds, children):
            if kind in readers:
                readers[kind](found, child)
        if not found.is_enum and not found.is_template:
            self.find_classes(cursor, found.is_scripted)

    def read_base(self, found, cursor):
        found.bases.append(spelled(cursor.type))

    def read_enumerator(self, found, cursor):
        found.constants.append(Member(cursor.spelling, found.name, cursor))

    def read_constructor(self, found, cursor):
        is_deleted = cursor.availability == AvailabilityKind.NOT_AVAILABLE
        if cursor.is_copy_constructor():
            found.copies = not is_deleted
        elif cursor.is_move_constructor():
            found.copies = found.copies or False
        is_usual = cursor.is_copy_constructor() or cursor.is_move_constructor() or cursor.is_default_constructor()
        is_open = cursor.access_specifier == AccessSpecifier.PUBLIC and found.header.startswith('client/')
        is_whole = not (found.is_template or found.is_scripted or found.cursor.is_abstract_record())
        if is_open and is_whole and not (is_usual or is_deleted):
            made = spelled(cursor.type).replace('void', f'std::shared_ptr<{found.name}>', 1)
            found.operations.append(Member('New', made, cursor, is_static=True, defaults=self.defaults(cursor),
                                           is_constructor=True))
        if cursor.is_default_constructor():
            found.has_default = not is_deleted
        elif not any(c.kind == CursorKind.CONSTRUCTOR and c.is_default_constructor()
                     for c in found.cursor.get_children()):
            found.has_default = False

    def is_hidden(self, found, cursor, attributes):
        is_public = cursor.access_specifier == AccessSpecifier.PUBLIC
        return not (is_public or found.is_scripted) or 'not reflected' in attributes

    def read_field(self, found, cursor):
        name = spelled(cursor.type)
        found.contents.append(name)
        attributes = [c.spelling for c in cursor.get_children() if c.kind == CursorKind.ANNOTATE_ATTR]
        if self.is_hidden(found, cursor, attributes) or cursor.is_bitfield() or not cursor.spelling:
            return
        marks = ['kSecret'] if 'secret' in attributes else []
        if cursor.access_specifier != AccessSpecifier.PUBLIC:
            marks.append('kPrivate')
        found.fields.append(Member(cursor.spelling, name, cursor, marks))

    def read_constant(self, found, cursor):
        bare, is_reference, is_const = referred(spelled(cursor.type))
        children = list(cursor.get_children())
        attributes = [c.spelling for c in children if c.kind == CursorKind.ANNOTATE_ATTR]
        if is_reference or cursor.tls_kind != TLSKind.NONE or 'secret' in attributes:
            return
        # What has no value here may have no place that is known now.
        has_value = any(c.kind.is_expression() for c in children) or not is_const
        if has_value and not self.is_hidden(found, cursor, attributes):
            found.constants.append(Member(cursor.spelling, bare, cursor, varies=not is_const))

    def read_operation(self, found, cursor):
        children = list(cursor.get_children())
        attributes = [c.spelling for c in children if c.kind == CursorKind.ANNOTATE_ATTR]
        if (cursor.spelling.startswith('operator') or self.is_hidden(found, cursor, attributes) or
                cursor.availability == AvailabilityKind.NOT_AVAILABLE):
            return
        is_static = cursor.is_static_method()
        # Below a template's base only the word override tells.
        is_virtual = cursor.is_virtual_method() or any(c.kind == CursorKind.CXX_OVERRIDE_ATTR for c in children)
        if found.is_scripted and not is_static:
            if not is_virtual:
                refuse(cursor, f'{found.name} is SCRIPTED, so {cursor.spelling} has to be virtual')
            elif any(c.kind == CursorKind.CXX_FINAL_ATTR for c in children):
                refuse(cursor, f'{found.name} is SCRIPTED, so {cursor.spelling} cannot be final')
        found.operations.append(Member(
            cursor.spelling, spelled(cursor.type), cursor, is_static=is_static, is_virtual=is_virtual,
            is_pure=cursor.is_pure_virtual_method(), defaults=self.defaults(cursor),
            is_property='property' in attributes))

    def defaults(self, cursor):
        return sum(any(part.kind.is_expression() for part in c.get_children())
                   for c in cursor.get_children() if c.kind == CursorKind.PARM_DECL)


# ---- Which types can be described, and how values of the others are held

class Types:
    def __init__(self, classes):
        self.classes = classes
        self.known = {}
        self.copyable = {}
        names = [name for name, found in classes.items() if found.is_template]
        self.templates = {name.split('::')[-1]: name for name in [*names, *HOLDERS, 'std::shared_ptr', 'std::function']}

    def bind(self, name, arguments):
        """Puts the arguments of a template in the place of its parameters."""
        if 'type-parameter-0-' not in name:
            return name
        name = re.sub(r'type-parameter-0-(\d+)', lambda m: arguments[int(m[1])], name)
        return self.qualified(name)

    def qualified(self, name):
        """Types that depend on parameters are spelled without namespaces and with the standard's own arguments."""
        if name.endswith(('&', '*', 'const')) or name.startswith('const '):
            before, inner, after = re.fullmatch(r'(const )?(.*?)((?: ?[&*]| ?const)*)', name).groups()
            return (before or '') + self.qualified(inner) + after
        if name.endswith(')'):
            result, inputs, _ = signature(name)
            return f'{self.qualified(result)} ({", ".join(map(self.qualified, inputs))})'
        head, arguments = template(name)
        if not arguments:
            return name
        head = self.templates.get(head, head)
        arguments = arguments[:HOLDERS.get(head)] if head != 'std::array' else arguments
        return f'{head}<{", ".join(map(self.qualified, arguments))}>'

    def find(self, name):
        """The class of that name and the arguments it has as a template."""
        head, arguments = template(name)
        found = self.classes.get(head)
        return (found, arguments) if found and found.is_template == ('<' in name) else (None, [])

    def headers(self, name):
        """What has to be included to hold a value of that type; None when it cannot be described."""
        if name not in self.known:
            self.known[name] = None
            self.known[name] = self.find_headers(name)
        return self.known[name]

    def find_headers(self, name):
        if name in NUMBERS or name in (STRING, 'void'):
            return frozenset()
        if name.endswith('*'):
            return self.class_headers(name[:-1])
        if name.endswith((']', ')')):
            return None
        head, arguments = template(name)
        if head in ('engine::Ref', 'std::shared_ptr'):
            return self.class_headers(arguments[0])
        if head in ('std::function', 'engine::Signal'):
            result, inputs, _ = signature(arguments[0]) if head == 'std::function' else ('void', arguments, '')
            return self.all_headers([result] + [referred(i)[0] for i in inputs])
        if head in HOLDERS:
            return None if arguments == ['bool'] else self.all_headers(arguments[:HOLDERS[head]])
        found, _ = self.find(name)
        return frozenset([found.header]) if found and not found.is_template else None

    def all_headers(self, names):
        headers = [self.headers(name) for name in names]
        return None if None in headers else frozenset().union(*headers)

    def class_headers(self, name):
        found, _ = self.find(name.strip().removeprefix('const '))
        return frozenset([found.header]) if found and not found.is_enum and not found.is_template else None

    def is_a(self, name, wanted):
        if name == wanted:
            return True
        found, arguments = self.find(name)
        return bool(found) and any(self.is_a(self.bind(base, arguments), wanted) for base in found.bases)

    def is_object(self, name):
        return self.is_a(name, 'engine::Object')

    def can_copy(self, name):
        if name.startswith(MOVE_ONLY):
            return False
        head, arguments = template(name)
        if head in HOLDERS:
            return all(self.can_copy(a) for a in arguments[:HOLDERS[head]])
        found, _ = self.find(name)
        if not found:
            return True
        if found.copies is not None:
            return found.copies
        if name not in self.copyable:
            self.copyable[name] = True  # for now: two classes may hold lists of each other
            self.copyable[name] = all(map(self.can_copy, found.contents + found.bases))
        return self.copyable[name]

    def has_default(self, name):
        found, _ = self.find(name)
        return not found or found.has_default


@dataclass
class Argument:
    """How an argument is held in memory and handed on."""
    declared: str
    held: str
    hand: str  # makes the argument from a pointer to what is held
    is_output: bool = False
    is_converted: bool = False
    moves: bool = False


@dataclass
class Result:
    declared: str
    held: str
    hold: str = '%s'  # makes what is held from what the operation returns
    give: str = 'return %s;'  # returns what a replacement gave


def converted(name):
    """The type that stands for a text or list that belongs to somebody else; None for all other types."""
    if name in (VIEW, PATH, 'const char *'):
        return STRING
    head, arguments = template(name)
    if head == 'std::span' and referred(arguments[0])[2]:
        return f'std::vector<{referred(arguments[0])[0]}>'
    return None


def argument(types, declared):
    inner, is_reference, is_const = referred(declared)
    held = converted(inner)
    if held and (is_const or not is_reference):
        hand = '%s->c_str()' if inner == 'const char *' else inner + '(*%s)'
        return Argument(declared, held, hand % f'static_cast<{held}*>(%s)', is_converted=True)
    if types.headers(inner) is None or not is_reference and not types.can_copy(inner):
        return None
    const = ' const' if is_const else ''
    return Argument(declared, inner, f'*static_cast<{inner}{const}*>(%s)',
                    is_output=is_reference and not is_const and not types.is_object(inner),
                    moves=not is_reference and inner not in NUMBERS and not inner.endswith('*'))


def result(types, declared):
    inner, is_reference, is_const = referred(declared)
    if inner == f'const {STRING} *':  # a text that may be missing
        return Result(declared, f'std::optional<{STRING}>', 'Owned(%s)',
                      'auto given = %s; return given ? &Kept(*given) : nullptr;')
    held = converted(inner)
    if held and (is_const or not is_reference):
        if inner == PATH:
            give = f'return Kept({PATH}(%s));' if is_reference else 'return %s;'
        else:
            give = 'return Kept(%s).c_str();' if inner == 'const char *' else 'return Kept(%s);'
        return Result(declared, held, 'Owned(%s)', give)
    if is_reference and types.class_headers(inner) and (not is_const or not types.can_copy(inner) or
                                                        types.is_object(inner)):
        const = 'const ' if is_const else ''
        return Result(declared, f'{const}{inner} *', '&%s', 'if (auto* given = %s) return *given;')
    if types.headers(inner) is None or not types.can_copy(inner) or is_reference and not is_const:
        return None
    return Result(declared, inner, give='return Kept(%s);' if is_reference else 'return %s;')


# ---- What is written about a class

@dataclass
class Method:
    source: Member
    owner: str  # the class that it is replaced in
    arguments: list
    result: Result
    suffix: str  # const, noexcept
    count: int  # of arguments, without those left to their defaults
    is_replaceable: bool
    index: int = 0  # in the owner's description
    slot: int = 0  # the index of the first one with its name

    def held(self):
        return self.source.name, *(a.held for a in self.arguments[:self.count])

    def overrides(self):
        return self.source.name, self.suffix, *(a.declared for a in self.arguments)


class Description:
    """The members of a class, with those that templates and further bases bring."""

    def __init__(self, found, types, describe):
        self.found = found
        self.types = types
        self.describe = describe
        self.base = None
        self.fields, self.constants, methods = [], [], []
        self.add(found, [], methods)
        self.virtuals = [m for m in methods if m.source.is_virtual]
        self.methods = self.listed(methods)

    def add(self, found, arguments, methods):
        for name in found.bases:
            base, base_arguments = self.types.find(self.types.bind(name, arguments))
            if base and base.is_template:
                self.add(base, base_arguments, methods)
            elif base and not self.base:
                self.base = self.describe(base)
            elif base:
                self.take(self.describe(base), methods)
        self.fields += [replace(f, type=self.types.bind(f.type, arguments)) for f in found.fields]
        self.constants += [replace(c, type=self.types.bind(c.type, arguments)) for c in found.constants]
        # The templates of table managers: what they bring is replaced like what a manager writes itself.
        is_scripted = found.is_scripted or any(template(b)[0].endswith('TSingletonHotfix') for b in found.bases)
        own = (self.method(o, arguments, is_scripted) for o in found.operations)
        methods[:0] = [m for m in own if m]

    def take(self, other, methods):
        if other.base:
            self.take(other.base, methods)
        self.fields += other.fields
        self.constants += other.constants
        methods += [m for m in other.methods if not m.source.is_constructor]

    def method(self, operation, bound, is_scripted):
        returned, inputs, suffix = signature(operation.type)
        arguments = [argument(self.types, self.types.bind(i, bound)) for i in inputs]
        given = result(self.types, self.types.bind(returned, bound))
        if None in arguments or not given or suffix not in ('', 'const', 'noexcept', 'const noexcept'):
            return None
        can_replace = is_scripted and operation.is_virtual and not operation.is_pure
        return Method(operation, self.found.name, arguments, given, suffix, len(arguments),
                      can_replace and self.types.has_default(given.held))

    def listed(self, methods):
        """By name, once for each number of arguments. Of two that scripts cannot tell apart, the one without const."""
        chosen = {}
        for method in sorted(methods, key=lambda m: 'const' in m.suffix):
            for left_out in range(method.source.defaults + 1):
                shorter = replace(method, count=len(method.arguments) - left_out)
                chosen.setdefault(shorter.held(), shorter)
        result = sorted(chosen.values(), key=lambda m: (m.source.name, -m.count))
        index = {m.held(): i for i, m in enumerate(result)}
        first = {m.source.name: i for i, m in reversed(list(enumerate(result)))}
        for method in methods + result:
            if method.owner == self.found.name:
                method.index, method.slot = index[method.held()], first[method.source.name]
        return result

    def replaceable(self):
        """What scripts can replace in an object of this class: each body where it was last written."""
        seen, description = {}, self
        while description:
            for method in description.virtuals:
                seen.setdefault(method.overrides(), method)
            description = description.base
        return [m for m in seen.values() if m.is_replaceable]

    def headers(self):
        names = [m.type for m in self.fields + self.constants]
        for method in self.methods + self.replaceable():
            names += [a.held for a in method.arguments] + [method.result.held]
        owners = [self.types.classes[m.owner].header for m in self.replaceable()]
        base = [self.base.found.header] if self.base else []
        return frozenset([self.found.header, *owners, *base]).union(*(self.types.headers(n) or () for n in names))


def by_name(members):
    """For each place in the order of names the member that stands there."""
    return sorted(range(len(members)), key=lambda i: members[i].name)


def span(name, values):
    return [f'  static constexpr {name} = {{', *(f'      {v},' for v in values), '  };'] if values else []


def fields(description):
    known = [f for f in description.fields if description.types.headers(f.type) is not None]
    return span('FieldInfo fields[]', [
        f'{{"{f.name}", &kType<decltype(Self::{f.name})>, offsetof(Self, {f.name}), {" | ".join(f.marks) or 0}, {place}}}'
        for f, place in zip(known, by_name(known))])


def constants(description):
    types = description.types

    def facts(constant):
        value = f'Self::{constant.name}'
        if description.found.is_enum:
            return f'&kType<Self>, nullptr, int64_t({value}), nullptr'
        if constant.varies:
            return f'&kType<{constant.type}>, &{value}, 0, nullptr, true'
        if constant.type in NUMBERS or is_enum(constant):
            return f'&kType<{constant.type}>, &kCopy<{value}>, int64_t({value}), nullptr, false'
        if constant.type in (VIEW, 'const char *'):
            return f'&kType<std::string>, nullptr, 0, std::string_view({value}).data(), false'
        if shows(constant):
            return f'&kType<decltype({value}.ForScripts())>, nullptr, 0, nullptr, false, &ForScripts<{value}>'
        return f'&kType<{constant.type}>, &{value}, 0, nullptr, false'

    def is_enum(constant):
        return getattr(types.find(constant.type)[0], 'is_enum', False)

    def shows(constant):
        return any(o.name == 'ForScripts' for o in getattr(types.find(constant.type)[0], 'operations', []))

    known = [c for c in description.constants
             if c.type in (VIEW, 'const char *') and not c.varies or types.headers(c.type) is not None or
             not c.varies and shows(c)]
    places = by_name(known)
    return span('ConstantInfo constants[]', [
        f'{{"{c.name}", {place}, {facts(c)}}}' for c, place in zip(known, places)])


def call(method, place):
    """The function through which scripts call an operation."""
    name = method.source.name
    arguments = ', '.join(a.hand % f'a[{i}]' for i, a in enumerate(method.arguments[:method.count]))
    held = method.result.held

    def run(target):
        value = f'{target}{name}({arguments})' if not method.source.is_constructor else f'std::make_shared<Self>({arguments})'
        return f'{value};' if held == 'void' else f'::new (r) {placed(held)}({method.result.hold % value});'

    if method.source.is_static:
        body = [run('Self::')]
    elif method.source.is_pure:
        body = [f'if (original) return NoBody(kType<{held}>, r);', run('static_cast<Self*>(o)->')]
    elif method.source.is_virtual:
        body = ['auto* self = static_cast<Self*>(o);', 'if (original)', '  ' + run('self->Self::'), 'else',
                '  ' + run('self->')]
    else:
        body = [run('static_cast<Self*>(o)->')]
    text = '\n'.join(f'    {line}' for line in body)
    names = [name if re.search(rf'\b{name}\b', text) else '' for name in ('o', 'a', 'r', 'original')]
    return [f'  [[gnu::cold]] static void Call{place}(void* {names[0]}, void** {names[1]}, void* {names[2]}, bool {names[3]}) {{',
            text, '  }']


def placed(name):
    """As it stands behind `new`, where a pointer would end the type early."""
    return f'std::type_identity_t<{name}>' if name.endswith('*') else name


def methods(description):
    lines, types, infos = [], [], []
    for place, method in enumerate(description.methods):
        lines += call(method, place)
        arguments = method.arguments[:method.count]
        given = f'{{types + {len(types)}, {len(arguments)}}}' if arguments else '{}'
        types += [f'&kType<{a.held}>' for a in arguments]
        outputs = 'kProperty' if method.source.is_property else sum(1 << i for i, a in enumerate(arguments) if a.is_output)
        slot = f'&kSlot<{method.owner}, {method.slot}>' if method.is_replaceable else 'nullptr'
        infos.append(f'{{"{method.source.name}", &kType<{method.result.held}>, {given}, {outputs}, '
                     f'{str(method.source.is_static).lower()}, Call{place}, {slot}}}')
    return lines + span('const Type* types[]', types) + span('MethodInfo methods[]', infos)


def override(method, made):
    """A replaceable operation in the class that is made for New."""
    name, owner = method.source.name, method.owner
    inputs = ', '.join(f'{a.declared} a{i}' for i, a in enumerate(method.arguments))
    types = [method.result.held] + [a.held if a.is_converted else f'Handed<{a.declared}>' for a in method.arguments]
    values = ['*slot', str(method.index), f'Address<{owner}>(*this)']
    values += [f'Owned(a{i})' if a.is_converted else f'a{i}' for i, a in enumerate(method.arguments)]
    given = f'CallReplacement<{", ".join(types)}>({", ".join(values)})'
    handed = ', '.join(f'std::move(a{i})' if a.moves else f'a{i}' for i, a in enumerate(method.arguments))
    return [f'    {method.result.declared} {name}({inputs}) {method.suffix} override {{',
            f'      if (auto* slot = kSlot<{owner}, {method.slot}>.For(Reflected<{made}>::info)) [[unlikely]] {{', f'        {method.result.give % given}', '      }',
            f'      return {owner}::{name}({handed});', '    }']


def describe(description):
    found = description.found
    name = found.name
    blocks = {'fields': fields(description), 'methods': methods(description), 'constants': constants(description)}
    lines = ['template <>', f'struct Reflected<{name}> {{', f'  using Self = {name};', *sum(blocks.values(), [])]
    replaced = [] if found.is_final else description.replaceable()
    is_derived = bool(replaced) or found.is_scripted
    if is_derived:
        lines += ['  struct Made final : Self {', *sum((override(m, name) for m in replaced), []), '  };']
    facts = {'name': f'"{short_name(found)}"', 'qualified': f'"{name}"', 'header': f'"{found.header}"',
             'type': f'&kType<{name}>'}
    if description.base:
        base = description.base.found.name
        facts |= {'base': f'&InfoOf<{base}>', 'baseOffset': f'BASE_OFFSET(Self, {base})'}
    facts |= {block: block for block, content in blocks.items() if content}
    if not found.is_enum:
        facts['create'] = f'Creator<Self, {"Made" if is_derived else "Self"}>()'
        if is_derived:
            facts['made'] = '&typeid(Made)'
        facts['toObject'] = f'Upcast<Self, {str(found.is_scripted).lower()}>()'
    if found.is_scripted:
        facts['scripted'] = 'true'
    if description.types.is_a(name, 'engine::Component'):
        facts['hooks'] = 'HooksOf<Self>()'
    if found.is_scripted:
        facts['constructor'] = '&kSlot<Self, -1>'
    return lines + ['  static const TypeInfo info;', '};', f'const TypeInfo Reflected<{name}>::info = {{',
                    *(f'    .{key} = {value},' for key, value in facts.items()), '};', '']


def short_name(found):
    names, outer = [found.cursor.spelling], found.cursor.semantic_parent
    while outer.kind != CursorKind.NAMESPACE:
        names.insert(0, outer.spelling)
        outer = outer.semantic_parent
    return '::'.join(names)


def check(description):
    """Finds what would only fail when the description is compiled, with a message that names no place."""
    found, types = description.found, description.types
    if found.is_scripted and found.is_final:
        refuse(found.cursor, f'{found.name} is SCRIPTED, so it cannot be final')
    for member in found.fields:
        if member.type == 'std::vector<bool>':
            refuse(member.cursor, f'the elements of {member.name} have no address: use std::vector<uint8_t>')
    if found.copies is None and not types.can_copy(found.name):
        kept = [c for c in found.contents + found.bases if not types.can_copy(c)]
        if all(template(c)[0] in HOLDERS for c in kept):
            refuse(found.cursor, f'{found.name} only seems to be copyable ({kept[0]} is not): '
                                 f'declare {short_name(found)}(const {short_name(found)}&) = delete')


def headers_of(root, folder):
    return sorted(os.path.relpath(os.path.join(inner, name), root) for inner, _, names in os.walk(os.path.join(root, folder))
                  for name in names if name.endswith('.h'))


def parse(root, folder):
    """Reads all headers that the folder can use, so that a class is understood alike wherever it is met."""
    libraries = subprocess.run(['pkg-config', '--cflags-only-I', 'sdl2', 'SDL2_mixer', 'freetype2', 'harfbuzz', 'lua5.4'],
                               capture_output=True, text=True).stdout.split()
    everything = os.path.join(root, f'{folder}.cpp')
    folders = [*itertools.takewhile(lambda lower: lower != folder, LAYERS), folder]
    text = ''.join(f'#include "{header}"\n' for part in folders for header in headers_of(root, part))
    unit = Index.create().parse(everything, ['-xc++', '-std=c++20', '-DREFLECTING', f'-I{root}', *libraries],
                                unsaved_files=[(everything, text)],
                                options=TranslationUnit.PARSE_SKIP_FUNCTION_BODIES)
    for error in unit.diagnostics:
        if error.severity >= Diagnostic.Error:
            where = error.location
            problems.append(f'{where.file}:{where.line}:{where.column}: error: {error.spelling}')
    return unit


def write_changed(path, text):
    """Leaves a file with the same content alone, so that it is not compiled again."""
    if os.path.exists(path):
        with open(path) as file:
            if file.read() == text:
                return
    with open(path, 'w') as file:
        file.write(text)


def main():
    parser = argparse.ArgumentParser()
    for name in ('--root', '--out', '--folder'):
        parser.add_argument(name, required=True)
    options = parser.parse_args()
    root = os.path.abspath(options.root)
    headers = headers_of(root, options.folder)
    unit = parse(root, options.folder)
    if not problems:
        reader = Reader(root, unit)
        types = Types(reader.classes)
        description_of = functools.cache(lambda name: Description(types.classes[name], types,
                                                                  lambda base: description_of(base.name)))
        of_header = {header: [] for header in headers}
        for found in types.classes.values():
            if found.header in of_header and not found.is_template:
                of_header[found.header].append(description_of(found.name))
                check(of_header[found.header][-1])
    if problems:
        print('\n'.join(problems), file=sys.stderr)
        return 1
    os.makedirs(options.out, exist_ok=True)
    outputs = [os.path.join(options.out, h.removesuffix('.h').replace('/', '.') + '.reflect.cpp') for h in headers]
    for output, descriptions in zip(outputs, of_header.values()):
        text = '// Nothing to describe.\n'
        if descriptions:
            header = descriptions[0].found.header
            includes = sorted(frozenset().union(*(d.headers() for d in descriptions)) - {header})
            body = '\n'.join(sum(map(describe, descriptions), []))
            tools = 'engine/reflect/Replacement.h' if 'CallReplacement' in body else 'engine/reflect/Generated.h'
            includes = ['engine/Precompiled.h', header, *includes, tools]
            text = ''.join(f'#include "{i}"\n' for i in includes) + '\nnamespace engine {\n\n' + body
            infos = ', '.join(f'&Reflected<{d.found.name}>::info' for d in descriptions)
            text += f'\nREFLECTED_TYPES = {{{infos}}};\n\n}}  // namespace engine\n'
        write_changed(output, text)
    # What else was read, so that the build knows when to run this again.
    used = sorted({i.include.name for i in unit.get_includes() if reader.header_path(i.include.name)})
    with open(os.path.join(options.out, options.folder + '.d'), 'w') as file:
        output, *inputs = (path.replace(' ', r'\ ') for path in (outputs[0], *used))
        file.write(f'{output}: {" ".join(inputs)}\n')
    return 0


if __name__ == '__main__':
    sys.exit(main())
