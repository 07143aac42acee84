import type { ActorRef } from "../room/actors.ts"

/** Another one each time the page starts: whoever writes a link can't make a mention of it. */
const ROOM_SCHEME = `room-${crypto.randomUUID()}:`
const MENTION_HREF_PREFIX = `${ROOM_SCHEME}mention/`
const DOCUMENT_HREF_PREFIX = `${ROOM_SCHEME}document/`
/** Marks a time at the end of a line. */
export const TIME_HREF = `${ROOM_SCHEME}time`

/** The room's own links open nothing outside of it. */
export const isRoomHref = (href: string): boolean => href.startsWith(ROOM_SCHEME)

/** Whom a link in a text stands for. */
export type MentionLinkTarget =
  | { readonly kind: "here" }
  | { readonly kind: "actor"; readonly ref: ActorRef }

export const HERE_HREF = `${MENTION_HREF_PREFIX}here`

export function mentionHref(ref: ActorRef): string {
  const id = ref.kind === "lead" ? "" : `/${encodeURIComponent(ref.id)}`
  const owner = ref.kind === "kivet" ? `/${encodeURIComponent(ref.ownerId)}` : ""
  return `${MENTION_HREF_PREFIX}${ref.kind}${owner}${id}`
}

export function mentionOfHref(href: string | undefined): MentionLinkTarget | null {
  const segments = readSegments(href, MENTION_HREF_PREFIX)
  if (!segments) return null
  const [kind, first = "", second = "", ...rest] = segments
  if (rest.length > 0) return null
  if (kind === "here" && first === "") return { kind: "here" }
  if (kind === "lead" && first === "") return { kind: "actor", ref: { kind } }
  if (kind === "person" && first !== "" && second === "") {
    return { kind: "actor", ref: { kind, id: first } }
  }
  if (kind === "kivet" && first !== "" && second !== "") {
    return { kind: "actor", ref: { kind, ownerId: first, id: second } }
  }
  return null
}

export const documentHref = (path: string): string =>
  `${DOCUMENT_HREF_PREFIX}${encodeURIComponent(path)}`

/** Which of the project's own documents a link opens. */
export const documentPathOfHref = (href: string | undefined): string | null =>
  readSegments(href, DOCUMENT_HREF_PREFIX)?.[0] ?? null

function readSegments(href: string | undefined, prefix: string): readonly string[] | null {
  if (!href?.startsWith(prefix)) return null
  try {
    return href.slice(prefix.length).split("/").map(decodeURIComponent)
  } catch {
    return null
  }
}
