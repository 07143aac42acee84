/**
 * What a drawing is in one of the slide's diagrams. Nothing but its name says so, and it is written by whoever
 * makes the deck: "diagram/flow/node/start", "diagram/flow/edge/1/start/end", "diagram/flow/label/1".
 */
export type DiagramPart = { readonly diagramId: string } & (
  | { readonly part: "node"; readonly key: string }
  /** A line from one node to another, by their keys. */
  | { readonly part: "edge"; readonly number: number; readonly from: string; readonly to: string }
  /** Of the edge with that number. */
  | { readonly part: "label"; readonly number: number }
  /** A title, a frame or whatever else belongs to a diagram and moves alone. */
  | { readonly part: "other"; readonly word: string; readonly rest: readonly string[] }
)

const START = "diagram"

export function diagramName(part: DiagramPart): string {
  return [START, part.diagramId, ...wordsOf(part)].map(encodeURIComponent).join("/")
}

function wordsOf(part: DiagramPart): readonly string[] {
  if (part.part === "node") return ["node", part.key]
  if (part.part === "edge") return ["edge", `${part.number}`, part.from, part.to]
  return part.part === "label" ? ["label", `${part.number}`] : [part.word, ...part.rest]
}

/** Undefined for all other names. */
export function parseDiagramName(name: string | undefined): DiagramPart | undefined {
  if (!name?.startsWith(`${START}/`)) return undefined
  const [diagramId, word, ...rest] = decodeWords(name.slice(START.length + 1))
  if (!diagramId || !word) return undefined
  const [first = "", from, to] = rest
  const number = /^\d{1,9}$/.test(first) ? Number(first) : undefined
  switch (word) {
    case "node":
      return rest.length === 1 ? { diagramId, part: "node", key: first } : undefined
    case "label":
      if (number === undefined || rest.length !== 1) return undefined
      return { diagramId, part: "label", number }
    case "edge":
      if (number === undefined || from === undefined || to === undefined) return undefined
      return rest.length === 3 ? { diagramId, part: "edge", number, from, to } : undefined
    default:
      return { diagramId, part: "other", word, rest }
  }
}

/** None where somebody has typed a name that only looks like one of these. */
function decodeWords(text: string): readonly string[] {
  try {
    return text.split("/").map(decodeURIComponent)
  } catch {
    return []
  }
}

/** Says which part it is: a slide has each of them once. */
export function diagramPartKey(part: DiagramPart): string {
  const { diagramId } = part
  // An edge that is led elsewhere stays the same edge.
  const words = part.part === "edge" ? ["edge", `${part.number}`] : wordsOf(part)
  return JSON.stringify([diagramId, ...words])
}
