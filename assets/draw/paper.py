"""Where the drawn files go."""
from pathlib import Path

ASSETS = Path(__file__).resolve().parent.parent


def save(name, width, height, body):
    path = ASSETS / f"{name}.svg"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}">{body}</svg>\n')
