import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { escapeRoomText, mentionToken, type Person } from "../../../bots/projects/index.ts"

/** A sentence is text and people. */
export type Piece =
  | { readonly kind: "text"; readonly text: string }
  | { readonly kind: "person"; readonly person: Person }

/** Marks the element of somebody in the editor. */
export const PERSON_ATTRIBUTE = "data-person-id"

/** What stands in the editor, in its order. Only people whom it knows are in it. */
export const piecesOf = (root: Node, people: ReadonlyMap<string, Person>): readonly Piece[] =>
  Array.from(root.childNodes).flatMap((node): readonly Piece[] => {
    if (node instanceof Text) return [{ kind: "text", text: node.data }]
    if (!(node instanceof Element)) return []
    const id = node.getAttribute(PERSON_ATTRIBUTE)
    if (id !== null) {
      const person = people.get(id)
      return person ? [{ kind: "person", person }] : []
    }
    return node.localName === "br" ? [{ kind: "text", text: " " }] : piecesOf(node, people)
  })

/** A piece of a stored draft. Null for what is none. */
export function toPiece(stored: unknown): Piece | null {
  if (!isRecord(stored)) return null
  if (stored["kind"] === "text" && typeof stored["text"] === "string") {
    return { kind: "text", text: stored["text"] }
  }
  const person = stored["person"]
  if (stored["kind"] !== "person" || !isRecord(person)) return null
  const { id, name, shortName, avatarUrl } = person
  if (typeof id !== "string" || typeof name !== "string" || typeof shortName !== "string") {
    return null
  }
  const picture = typeof avatarUrl === "string" ? avatarUrl : null
  return { kind: "person", person: { id, name, shortName, avatarUrl: picture } }
}

/** As a room takes it: nobody is called by what was only typed. */
export const toRoomText = (pieces: readonly Piece[]): string =>
  pieces
    .map((piece) =>
      piece.kind === "text"
        ? escapeRoomText(piece.text.replaceAll("\u{a0}", " "))
        : mentionToken({ kind: "person", id: piece.person.id })
    )
    .join("")
    .trim()

/** The words alone, without the people between them. */
export const wordsOf = (pieces: readonly Piece[]): string =>
  pieces
    .map((piece) => (piece.kind === "text" ? piece.text : " "))
    .join("")
    .replaceAll(/\s+/g, " ")
    .trim()

/** Each once. */
export const memberIdsOf = (pieces: readonly Piece[]): readonly string[] => [
  ...new Set(pieces.flatMap((piece) => (piece.kind === "person" ? piece.person.id : [])))
]
