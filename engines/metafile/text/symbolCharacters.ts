// The symbol face's own places for its characters, from 32 on; U+FFFD where it has none.
const low =
  " !∀#∃%&∋()∗+,−./0123456789:;<=>?≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_‾αβχδεφγηιϕκλμνοπθρστυϖωξψζ{|}∼"
const high =
  "€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…⏐⎯↵ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓◊〈®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪\uFFFD〉∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭"
const FIRST_HIGH = 0xa0

/** Under the names that formula editors gave it, too. */
export function isSymbolFace(face: string): boolean {
  return ["symbol", "symbol mt", "mt symbol"].includes(face.trim().toLowerCase())
}

/** The character that a code shows in the symbol face, so that any font can draw it. */
export function symbolCharacter(code: number): string {
  // Some writers move the codes into the private area.
  const place = code >= 0xf000 && code <= 0xf0ff ? code - 0xf000 : code
  const known = place >= FIRST_HIGH ? high[place - FIRST_HIGH] : low[place - 32]
  return known ?? String.fromCharCode(code)
}
