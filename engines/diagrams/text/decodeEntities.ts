/**
 * Turns character references back into characters, numbers by their code point and names by a
 * table. It works in one pass, so what a replacement yields is not read again: `#amp;lt;` gives
 * `&lt;`. A reference that cannot be resolved stays as it was written.
 */
const entity =
  /[#&](?:(\d{1,7})|x([\da-f]{1,6})|#(\d{1,7})|#x([\da-f]{1,6})|([a-z][a-z\d]{1,9}));/gi

const named: Readonly<Record<string, string>> = {
  amp: "&",
  lt: "<",
  gt: ">",
  quot: '"',
  apos: "'",
  nbsp: "\u00a0",
  hash: "#",
  num: "#",
  semi: ";",
  colon: ":",
  comma: ",",
  lpar: "(",
  rpar: ")",
  lsqb: "[",
  rsqb: "]",
  lcub: "{",
  rcub: "}",
  vert: "|",
  deg: "°",
  euro: "€",
  pound: "£",
  copy: "©",
  reg: "®",
  trade: "™",
  hellip: "…",
  ndash: "–",
  mdash: "—",
  larr: "←",
  uarr: "↑",
  rarr: "→",
  darr: "↓",
  times: "×",
  divide: "÷",
  plusmn: "±",
  le: "≤",
  ge: "≥",
  ne: "≠",
  infin: "∞",
  hearts: "♥",
  check: "✓"
}

/** Diagrams write entities with "#", since "&" and ";" mean something in their grammars: `#quot;`, `#9829;`. */
export function decodeEntities(text: string): string {
  if (!text.includes(";")) return text
  return text.replace(entity, (found, ...codes: (string | undefined)[]) => {
    const [plain, plainHex, decimal, hex, name] = codes
    // Own keys only, or `#toString;` would find a method that the object inherits.
    if (name) return Object.hasOwn(named, name) ? named[name]! : found
    const digits = plainHex ?? hex
    const code = digits ? Number.parseInt(digits, 16) : Number(plain ?? decimal)
    // `fromCodePoint` throws above 0x10ffff, which seven decimal digits can exceed.
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : found
  })
}
