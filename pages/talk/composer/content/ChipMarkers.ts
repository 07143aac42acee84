/** Signs without a meaning of their own. Markdown takes them for letters. */
const FIRST_SIGN = 0xe000
const LAST_SIGN = 0xf8ff

/** Stands for chips while a text is read or written as markdown. */
export class ChipMarkers<Chip> {
  readonly #sign: string
  readonly #chips = new Map<string, Chip>()

  /** The markers occur nowhere in the text. */
  constructor(text: string) {
    this.#sign = findUnusedSign(text)
  }

  add(chip: Chip): string {
    const marker = this.at(this.size)
    this.#chips.set(marker, chip)
    return marker
  }

  /** The marker of the chip that was added as the nth. */
  at(index: number): string {
    return `${this.#sign}${index}${this.#sign}`
  }

  get size(): number {
    return this.#chips.size
  }

  /** The text cut at the markers. Empty texts are left out. */
  split(text: string): (string | Chip)[] {
    if (this.size === 0) return text ? [text] : []
    const pieces = text.split(new RegExp(`(${this.#sign}\\d+${this.#sign})`))
    return pieces.filter(Boolean).map((piece) => this.#chips.get(piece) ?? piece)
  }
}

function findUnusedSign(text: string): string {
  for (let code = FIRST_SIGN; code <= LAST_SIGN; code++) {
    const sign = String.fromCharCode(code)
    if (!text.includes(sign)) return sign
  }
  throw new Error("The text uses every private sign")
}
