const definition = /^ {0,3}\[((?!\^)[^[\]\\]+)\]:[ \t]*\S.*$/gm
const mention = /\[([^[\]\\]+)\]/g

/** Where the links lead that a document names elsewhere: `[contract][1]` needs a line far below it. */
export class LinkDefinitions {
  readonly #lines = new Map<string, string>()

  constructor(text: string) {
    for (const [line, label = ""] of text.matchAll(definition)) {
      const key = toKey(label)
      // The first one counts.
      if (!this.#lines.has(key)) this.#lines.set(key, line)
    }
  }

  /** A piece of the document with the definitions that it needs. They show nothing themselves. */
  addTo(piece: string): string {
    if (this.#lines.size === 0) return piece
    const lines = new Set<string>()
    for (const [, label = ""] of piece.matchAll(mention)) {
      const line = this.#lines.get(toKey(label))
      if (line !== undefined) lines.add(line)
    }
    return lines.size === 0 ? piece : `${piece}\n\n${[...lines].join("\n")}\n`
  }
}

const toKey = (label: string): string => label.trim().replace(/\s+/g, " ").toLowerCase()
