/*
 * Gives each tool call the short line that tells what it did or is doing, and tells calls that
 * merely look from those that may change something. A label comes from toToolCall, which tries
 * three sources in turn: the outcome of a finished archive call, then the copy's words for the
 * tool with a subject taken from its arguments, then a general display name. Titles of threads
 * come from the KnownNames passed in, so a label can differ once more titles are known. Nothing is
 * stored here between calls.
 */
import { botTools } from "#shared/records/bots/botTools.ts"
import { isObject } from "#shared/records/tool-calls/index.ts"
import { getToolCallDisplayName } from "../../../talk/steps/index.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"
import { connectorOf, resultFields, type Fields, type ToolCall } from "./toolResults.ts"

/** Bots and threads that a call may speak of, by id or handle. */
export interface KnownNames {
  readonly chonkNames: ReadonlyMap<string, string>
  readonly threadTitles: ReadonlyMap<string, string>
}

export interface ToolLabel {
  readonly label: string
  /**
   * Set when failures were reported and nothing was archived. It is left out otherwise, never
   * false.
   */
  readonly didNothing?: true
  readonly reason?: string
}

const MAX_LISTED = 3

/** Tools that only look. */
const READ_TOOLS: ReadonlySet<string> = new Set([
  botTools.readDocument,
  botTools.readSession,
  "file_read",
  "search_web",
  "unified_search"
])
const READ_VERBS: ReadonlySet<string> = new Set(["get", "list", "search", "read", "find", "fetch"])
const READ_ENDINGS: ReadonlySet<string> = new Set(["search", "list", "lookup"])
/** Others may call a tool "get", and change something with it. */
const READ_CONNECTORS: ReadonlySet<string> = new Set([
  "gmail",
  "google_calendar",
  "google_drive",
  "notion",
  "slack",
  "outlook",
  "github"
])

/** Without the name of whoever brings the tool. */
export const botToolNameOf = (name: string): string => name.slice(name.lastIndexOf(".") + 1)

/**
 * Without a connector the bare name has to be in READ_TOOLS. With one, its id must be in
 * READ_CONNECTORS first, and then the words of the name decide: "gmail_search_messages" of "gmail"
 * becomes "search_messages", whose first word is a read verb.
 */
export function isReadCall(chunk: Pick<ToolCall, "name" | "integration" | "icon">): boolean {
  // connectorOf reads just these three fields, which is what lets the narrower chunk be cast.
  const connector = connectorOf(chunk as ToolCall)
  if (!connector) return READ_TOOLS.has(botToolNameOf(chunk.name))
  if (!READ_CONNECTORS.has(connector.id)) return false
  const prefix = `${connector.id}_`
  const tool = connector.tool.startsWith(prefix)
    ? connector.tool.slice(prefix.length)
    : connector.tool
  const words = tool.split("_")
  // Verbs count at the front and endings at the back. Names are split at underscores and case
  // matters, so "listEvents" is one unknown word and does not count as reading.
  return READ_VERBS.has(words[0]!) || READ_ENDINGS.has(words.at(-1)!)
}

/** A single thing counts as a list of one. More than three are counted. */
export function listOf(value: unknown, copy: ThreadCopy): string | null {
  // What isn't a string is dropped before the counting, so the number of further names leaves it
  // out too.
  const names = (Array.isArray(value) ? (value as unknown[]) : [value]).filter(
    (name): name is string => typeof name === "string"
  )
  if (names.length === 0) return null
  // Five names give a rest of 2: three are listed, then copy.more(2). Three names give 0 and are
  // listed in full.
  const rest = names.length - MAX_LISTED
  return copy.list(rest > 0 ? [...names.slice(0, MAX_LISTED), copy.more(rest)] : names)
}

export function toToolCall(
  chunk: ToolCall,
  input: Fields,
  status: "running" | "done" | "failed",
  names: KnownNames,
  copy: ThreadCopy
): ToolLabel {
  const name = botToolNameOf(chunk.name)
  // Only a finished call has an outcome to tell. If its result can't be read, null comes back and
  // the general words below are used.
  if (name === botTools.archiveSessions && status === "done") {
    const outcome = threadsOutcome(resultFields(chunk, "done"), names, copy)
    if (outcome) return outcome
  }
  // A failed call gets the words of a finished one, so the label alone does not tell the two
  // apart.
  const words = copy.tool(
    name,
    status === "running" ? "running" : "done",
    subjectOf(name, input, names, copy)
  )
  if (words !== null) return { label: words }
  const { id = "" } = connectorOf(chunk) ?? {}
  return { label: getToolCallDisplayName(name, id) }
}

/** What a call is about, in the words of its arguments. */
function subjectOf(
  name: string,
  input: Fields,
  { threadTitles, chonkNames }: KnownNames,
  copy: ThreadCopy
): string {
  // Arguments are unchecked: a missing one, or one of another type, reads as empty text and lets
  // the next choice take over.
  const textOf = (key: string): string => (typeof input[key] === "string" ? input[key] : "")
  const thread = textOf("thread") || textOf("session")
  switch (name) {
    case botTools.sendMessage:
    case botTools.readSession:
    case botTools.stopSession:
      // The title of a thread goes before the name of a bot. A handle found in neither map is
      // shown as it stands.
      return quote(threadTitles.get(thread) ?? chonkNames.get(thread) ?? thread, copy)
    case botTools.archiveSessions:
      return listOf(input["threads"], copy) ?? ""
    case botTools.saveDocument:
    case botTools.readDocument:
      // "plans/fish.md" gives "fish.md". Splitting yields at least one part, even for an empty
      // path.
      return textOf("path").split("/").at(-1)!
    case botTools.useBrowser:
      // URL.parse gives null for text that is no URL, where the constructor would throw.
      return URL.parse(textOf("url"))?.host ?? ""
    case botTools.hireKivet:
      return textOf("name")
    default:
      return textOf("title") || textOf("query")
  }
}

const quote = (title: string, copy: ThreadCopy): string => (title === "" ? "" : copy.quoted(title))

/** What came of a call on several threads: some may not have let themselves be archived. */
export function threadsOutcome(
  result: Fields | null,
  { threadTitles }: KnownNames,
  copy: ThreadCopy
): ToolLabel | null {
  const { done, failed } = result ?? {}
  // Both lists have to be there, even if empty. Otherwise toToolCall goes on to its general words.
  if (!Array.isArray(done) || !Array.isArray(failed)) return null
  const titled = (handle: unknown): string => {
    const key = typeof handle === "string" ? handle : ""
    return copy.quoted(threadTitles.get(key) ?? titleOfHandle(key))
  }
  const doneList = listOf((done as unknown[]).map(titled), copy)
  const failures = (failed as unknown[]).filter(isObject)
  // With nothing done and nothing failed there is no outcome to tell, hence null.
  if (failures.length === 0) return doneList === null ? null : { label: copy.archived(doneList) }
  const notDone = listOf(
    failures.map(({ thread }) => titled(thread)),
    copy
  )!
  // Several failures may be listed, but the reason given is that of the first.
  const reason = reasonOf(failures[0]!, titled)
  return doneList === null
    ? { label: copy.notArchived(notDone), didNothing: true, ...reason }
    : { label: `${copy.archived(doneList)} · ${copy.alsoNotArchived(notDone)}`, ...reason }
}

/** In the service's words. It calls the thread by its handle, people know it by its title. */
function reasonOf(
  { thread, message }: Fields,
  titled: (handle: string) => string
): Pick<ToolLabel, "reason"> {
  if (typeof message !== "string") return {}
  if (typeof thread !== "string" || thread === "") return { reason: message }
  // A title brings its own quotation marks, so a handle that stands in quotes is replaced together
  // with them. Otherwise the title would be quoted twice.
  const handle = message.includes(`"${thread}"`) ? `"${thread}"` : thread
  // The title is given by a function because replaceAll would read signs such as "$&" in a plain
  // string as patterns.
  return { reason: message.replaceAll(handle, () => titled(thread)) }
}

/** "prices-of-fish" */
const titleOfHandle = (handle: string): string => {
  const words = handle.replaceAll("-", " ").trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}
