/**
 * Holds the drawings, descriptions and tags of the built-in emojis, and the aliases that point to
 * them. CustomEmojis builds the first workspace's list from both: a key here becomes the shortcode
 * and, with ".svg" added, the asset name, so renaming one changes the address of its picture and
 * breaks an alias that still names it. The drawings are SVG fragments without an outer element,
 * which CustomEmojis wraps in a 64 by 64 view box, unescaped, so they have to be well-formed
 * markup.
 */
interface FirstEmoji {
  readonly description: string
  readonly tags: readonly string[]
  /** What is on the picture, in a square of 64. */
  readonly drawing: string
}

/**
 * Painted from back to front: the lower ellipse, the side, then the lighter top over both. The
 * ellipses reach from 32 - 26 = 6 to 32 + 26 = 58, just the width of the side (6 + 52), so the
 * edges meet. "low-tide" draws its wave on top of this.
 */
const wheel = `<ellipse cx="32" cy="42" rx="26" ry="12" fill="#d98f3f"/><path d="M6 28v14h52V28z" fill="#d98f3f"/><ellipse cx="32" cy="28" rx="26" ry="12" fill="#f4d58a"/>`
/**
 * Four arcs of 16 span the whole width of 64, and 46 + 18 = 64 reaches the lower edge. It comes
 * last in "ferry" and "wave", since SVG paints later shapes over earlier ones and the water has to
 * cover what stands in it.
 */
const sea = `<path d="M0 46q8-8 16 0t16 0 16 0 16 0v18H0z" fill="#2f7f93"/>`

/**
 * The order of the entries doesn't matter, as CustomEmojis sorts by shortcode. The key "low-tide"
 * is also named there, as the one emoji that is pinned.
 */
export const firstEmojis: Readonly<Record<string, FirstEmoji>> = {
  wheel: { description: "A whole cheese", tags: ["cheese"], drawing: wheel },
  wedge: {
    description: "A piece of cheese",
    tags: ["cheese", "slice"],
    drawing: `<path d="M4 44 48 14q12 6 12 18v22H4z" fill="#f0b63f"/><path d="M4 44h56" stroke="#c98a22" stroke-width="3"/><circle cx="22" cy="50" r="4" fill="#c98a22"/><circle cx="44" cy="30" r="5" fill="#c98a22"/>`
  },
  "low-tide": {
    description: "Low Tide, the washed-rind cheese",
    tags: ["cheese", "product"],
    drawing: `${wheel}<path d="M14 28q6-6 12 0t12 0 12 0" fill="none" stroke="#2f7f93" stroke-width="4"/>`
  },
  cow: {
    description: "A cow of the salt meadow",
    tags: ["animal", "milk"],
    drawing: `<path d="M12 12q8 0 10 8h20q2-8 10-8l-4 14v14q0 16-16 16T16 40V26z" fill="#f6f1e7" stroke="#3a332b" stroke-width="3"/><path d="M16 24q10 0 8 14l-8 2z" fill="#3a332b"/><ellipse cx="32" cy="46" rx="12" ry="8" fill="#eeb3a5"/><circle cx="26" cy="32" r="2.5"/><circle cx="40" cy="32" r="2.5"/>`
  },
  milk: {
    description: "A can of milk",
    tags: ["drink"],
    drawing: `<path d="M24 6h16v10l8 10v32H16V26l8-10z" fill="#b9c4c9" stroke="#5d6b72" stroke-width="3"/><path d="M16 36h32" stroke="#5d6b72" stroke-width="3"/>`
  },
  lighthouse: {
    description: "The lighthouse behind the meadow",
    tags: ["harbour", "place"],
    drawing: `<path d="M26 18h12l6 38H20z" fill="#e6e0d2"/><path d="m24 30 16 0 1 9H23zM21 48h22l1 8H20z" fill="#c8402f"/><path d="M25 8h14v10H25z" fill="#f6cf4b"/><path d="M22 8 32 1l10 7z" fill="#3a332b"/>`
  },
  ferry: {
    description: "The ferry, or something that is on its way",
    tags: ["harbour", "delivery"],
    drawing: `<path d="M6 36h52l-8 16H14z" fill="#c8402f"/><path d="M16 24h30v12H16z" fill="#fff" stroke="#3a332b" stroke-width="2"/><path d="M36 12h8v12h-8z" fill="#3a332b"/>${sea}`
  },
  wave: {
    description: "High water",
    tags: ["harbour", "weather"],
    drawing: `<path d="M2 44q4-28 30-30 18 0 18 14-10-8-16 2t8 14z" fill="#58a8ba"/>${sea}`
  },
  fog: {
    description: "Nothing to be seen today",
    tags: ["weather"],
    drawing: `<path d="M8 18h40M16 30h40M6 42h44M14 54h38" stroke="#93a3aa" stroke-width="7" stroke-linecap="round"/>`
  },
  "on-it": {
    description: "Somebody is working on it",
    tags: ["answer", "yes"],
    drawing: `<circle cx="32" cy="32" r="28" fill="#155e52"/><path d="m18 33 10 10 19-21" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>`
  },
  "too-salty": {
    description: "More than was asked for",
    tags: ["answer", "no"],
    drawing: `<path d="M22 22h20l6 36H16z" fill="#e8eef0" stroke="#5d6b72" stroke-width="3"/><path d="M22 22q10-18 20 0z" fill="#5d6b72"/><path d="M26 34h12M25 42h14M24 50h16" stroke="#93a3aa" stroke-width="3"/>`
  }
}

/** Other names, each with the emoji that it stands for. */
export const firstAliases: Readonly<Record<string, string>> = { done: "on-it" }
