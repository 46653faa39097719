"""The English texts of all tables, for the packer and for translators."""
import json

from people import MEN, WOMEN, WORKERS
from table import ROOT, texts

FOLDER = ROOT / "data/texts/EN"


def files():
    """Path -> text. Names of people stand apart: whoever writes Latin letters writes them alike."""
    names = {chinese for chinese, *_ in [*MEN, *WOMEN, *WORKERS.values()]}
    written = {FOLDER / "names.json": {chinese: english for chinese, english in texts.items() if chinese in names},
               FOLDER / "tables.json": {chinese: english for chinese, english in texts.items() if english and chinese not in names}}
    given = {source for path in FOLDER.glob("*.json") if path not in written for source in json.loads(path.read_text())}
    lost = [chinese for chinese, english in texts.items() if not english and chinese not in given and chinese != "{0}"]
    if lost:
        raise ValueError("no English: " + ", ".join(lost))
    return {path: json.dumps(found, ensure_ascii=False, indent=1) + "\n" for path, found in written.items()}
