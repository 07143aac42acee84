/** A piece of a text on the page, such as a paragraph. */
export interface BlockPosition {
  /** The same for the same piece of another version. */
  readonly key: string
  /** In pixels, from the top of what is in sight. */
  readonly top: number
  readonly bottom: number
}

const BLOCK_SELECTOR = ".markdown :is(p, h1, h2, h3, h4, h5, h6, li, tr, pre, hr)"

export function blockPositionsIn(viewport: HTMLElement): readonly BlockPosition[] {
  const blocks = [...viewport.querySelectorAll<HTMLElement>(BLOCK_SELECTOR)]
  const keys = blockKeysOf(
    blocks.map(({ tagName, textContent }) => ({ tag: tagName.toLowerCase(), text: textContent }))
  )
  const { top: start } = viewport.getBoundingClientRect()
  return blocks.map((block, place) => {
    const { top, bottom } = block.getBoundingClientRect()
    return { key: keys[place]!, top: top - start, bottom: bottom - start }
  })
}

interface Block {
  readonly tag: string
  readonly text: string
}

/** Pieces that say the same are told apart by their order. Those that say nothing have no key. */
function blockKeysOf(blocks: readonly Block[]): readonly string[] {
  const counts = new Map<string, number>()
  return blocks.map(({ tag, text }) => {
    const words = text.trim()
    if (words === "") return ""
    const name = `${tag} ${words}`
    const count = (counts.get(name) ?? 0) + 1
    counts.set(name, count)
    return `${count} ${name}`
  })
}

/** How far a text has moved under its reader. 0 where nothing that they see is left. */
export function movedBy(before: readonly BlockPosition[], after: readonly BlockPosition[]): number {
  const places = new Map(after.map((block) => [block.key, block]))
  const seen = before.filter(({ key, bottom }) => key !== "" && bottom > 0)
  for (const { key, top } of seen) {
    const now = places.get(key)
    if (now) return now.top - top
  }
  return 0
}
