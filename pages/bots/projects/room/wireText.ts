import type { ActorRef } from "./actors.ts"
import { escapeRoomText, HERE_TOKEN, mentionToken, parseRoomText } from "./roomText.ts"

/** As a post travels: a mention is "@" and an address. */
export interface WireText {
  readonly text: string
  /** Those in the text that call somebody, each once. */
  readonly mentions: string[]
}

/** By the id of a person, how posts call them in this project. */
export type HandleOf = ReadonlyMap<string, string>

export const LEAD_ADDRESS = "lead"
export const HERE_ADDRESS = "here"

/** Null for somebody whom posts can't call. */
export function addressOf(target: ActorRef, handleOf: HandleOf): string | null {
  switch (target.kind) {
    case "lead":
      return LEAD_ADDRESS
    case "external":
      return target.name
    case "person":
      return handleOf.get(target.id) ?? null
    default: {
      const owner = handleOf.get(target.ownerId)
      return owner === undefined ? null : `${owner}/${target.id}`
    }
  }
}

/** `folder` is the project's short id; `nameOf` stands in for an address that there isn't. */
export function toWireText(
  text: string,
  handleOf: HandleOf,
  folder: string,
  nameOf: (ref: ActorRef) => string
): WireText {
  const mentions = new Set<string>()
  const call = (address: string): string => {
    mentions.add(address)
    return `@${address}`
  }
  const written = parseRoomText(text).map((part) => {
    switch (part.kind) {
      case "text":
        return part.text
      case "doc":
        return projectFileLink(folder, part.path)
      case "here":
        return call(HERE_ADDRESS)
      default: {
        const address = addressOf(part.target, handleOf)
        return address === null ? `@${nameOf(part.target)}` : call(address)
      }
    }
  })
  return { text: written.join(""), mentions: [...mentions] }
}

/** Begins the address of a project's own file. */
export const PROJECT_FILE_SCHEME = "project-file://"

export function projectFileLink(folder: string, path: string): string {
  const name = path
    .split("/")
    .at(-1)!
    .replaceAll(/[\\[\]]/g, String.raw`\$&`)
  const place = path.split("/").map(encodeURIComponent).join("/")
  return `[${name}](${PROJECT_FILE_SCHEME}${encodeURIComponent(folder)}/${place})`
}

/** A post as the page holds it. Whatever else looks like a token in it stays text. */
export function fromWireText(
  text: string,
  mentions: readonly string[],
  handleOf: HandleOf
): string {
  const people = new Map([...handleOf].map(([id, handle]) => [handle, id]))
  const tokens = new Map<string, string>()
  for (const address of mentions) {
    const ref = refOf(address, people)
    if (ref) tokens.set(address, mentionToken(ref))
  }
  // The longest first: a bot's address begins with its owner's.
  const addresses = [...tokens.keys()].toSorted((one, other) => other.length - one.length)
  tokens.set(HERE_ADDRESS, HERE_TOKEN)
  const names = [...addresses.filter((address) => address !== HERE_ADDRESS), HERE_ADDRESS]
  const mention = new RegExp(`@(${names.map(asPattern).join("|")})(?![a-z0-9_/-]|\\.[a-z0-9])`, "g")
  let end = 0
  const pieces: string[] = []
  for (const match of text.matchAll(mention)) {
    pieces.push(escapeRoomText(text.slice(end, match.index)), tokens.get(match[1]!)!)
    end = match.index + match[0].length
  }
  return pieces.join("") + escapeRoomText(text.slice(end))
}

const asPattern = (text: string): string => text.replaceAll(/[\\^$.*+?()[\]{}|]/g, String.raw`\$&`)

/** `personOf` has the people by their handles. */
export function refOf(address: string, personOf: ReadonlyMap<string, string>) {
  if (address === LEAD_ADDRESS) return { kind: "lead" } as const
  const [handle = "", botId] = address.split("/")
  const personId = personOf.get(handle)
  if (personId === undefined) return null
  return botId === undefined
    ? ({ kind: "person", id: personId } as const)
    : ({ kind: "kivet", ownerId: personId, id: botId } as const)
}
