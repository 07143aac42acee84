import {
  chipText,
  KIVET_MENTION_SUBTYPE,
  typedEditorContent,
  type ChatInputRecord,
  type EditorContent
} from "../../../../talk/composer/index.ts"

export interface KivetMentions {
  /** Of the bots, in the order in which they are first named. */
  readonly ids: readonly string[]
  /** The place of the first mention in the message. */
  readonly firstIndex?: number
}

export function readKivetMentions(message: EditorContent): KivetMentions {
  const named = message.map((run) =>
    run.type === "slash" && run.content.subType === KIVET_MENTION_SUBTYPE
      ? run.content.selectedValue
      : null
  )
  const firstIndex = named.findIndex((id) => id !== null)
  const ids = [...new Set(named.filter((id) => id !== null))]
  return firstIndex === -1 ? { ids } : { ids, firstIndex }
}

/** What goes to a bot in place of a new session. */
export interface HomeKivetMessage {
  readonly botId: string
  readonly text: string
}

/** Null for a message that calls no bot. Several that are called: it goes to the first. */
export function homeKivetMessage(
  draft: EditorContent,
  { richText = true }: { readonly richText?: boolean } = {}
): HomeKivetMessage | null {
  if (readKivetMentions(draft).firstIndex === undefined) return null
  const message = richText ? typedEditorContent(draft) : draft
  const { ids, firstIndex } = readKivetMentions(message)
  const [botId] = ids
  if (!botId || firstIndex === undefined) return null
  const before = kivetMessageText(message.slice(0, firstIndex))
  const after = kivetMessageText(message.slice(firstIndex + 1))
  return { botId, text: withoutMention(before, after).trimEnd() }
}

/** The place of the mention closes, and "@Ada: look at this" asks to look at this. */
function withoutMention(before: string, after: string): string {
  if (!before.trim()) return after.replace(/^[\s:,]+/, "")
  return before + (/\s$/.test(before) ? after.replace(/^[^\S\n\r]/, "") : after)
}

const kivetMessageText = (message: EditorContent): string =>
  message.map((run) => (run.type === "text" ? run.content : chipText(run.content))).join("")

type KivetMessageData = Pick<
  ChatInputRecord,
  "message" | "files" | "quote" | "annotations" | "reviewComments"
>

/** Why a bot can't be sent this, or null. Bots take only text. The keys are texts of `Code.home`. */
export function findKivetMessageRefusal(
  text: string,
  { message, files, quote, annotations, reviewComments }: KivetMessageData
): "kivet_send_text_only" | "kivet_send_empty" | null {
  const hasOtherChips = message.some(
    (run) => run.type === "slash" && run.content.subType !== KIVET_MENTION_SUBTYPE
  )
  const hasMore = [files, annotations, reviewComments].some(({ length }) => length > 0)
  if (hasMore || quote || hasOtherChips) return "kivet_send_text_only"
  return text ? null : "kivet_send_empty"
}
