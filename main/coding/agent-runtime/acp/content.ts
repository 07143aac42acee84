/*
 * Carries content between the app and the agent. A prompt goes out in two forms: blocks for the
 * agent to work with, and under _meta the items as the user saw them. When the agent later sends
 * the message back, the stored items are preferred to its text. What tools have written is turned
 * into plain text, with changes to files as marked lines.
 */
import { pathToFileURL } from "node:url"
import { z } from "zod"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { ImageFile, type ImageData } from "#shared/records/chat-files/index.ts"
import { textOfBlock, type Meta, type WithMeta } from "./protocol.ts"

const USER_DISPLAY_CONTENT_META_KEY = "userDisplayContent"

/** How pages show a prompt again later, as the agent keeps it. */
const UserDisplayContentMetadataSchema = z.looseObject({
  version: z.number(),
  host: z.string(),
  content: z.array(z.looseObject({ type: z.string() }))
})
type DisplayItem = z.infer<typeof UserDisplayContentMetadataSchema>["content"][number]
export type AppDisplayItem = DisplayItem | { readonly type: "image"; readonly file: ImageData }

/** A part of a prompt whose files are found. */
export type ResolvedContent =
  | { readonly type: "text"; readonly text: string }
  | { readonly type: "image"; readonly data: string; readonly mimeType: string }
  | {
      readonly type: "file"
      /** Absolute. */
      readonly path: string
      readonly name: string
      readonly mimeType?: string
      /** In bytes. */
      readonly size?: number
    }

export interface Prompt {
  readonly sessionId: string
  readonly messageId: string
  readonly resolvedContent: readonly ResolvedContent[]
  readonly displayContent: readonly DisplayItem[]
}

export function promptToAcp(prompt: Prompt, version: number, host: string) {
  const { sessionId, messageId, resolvedContent, displayContent } = prompt
  const display = { version, host, content: [...displayContent] }
  // Without display content there is no _meta, and the message will later be shown by the text of
  // its chunks.
  return {
    sessionId,
    prompt: resolvedContent.map(contentBlockToAcp),
    messageId,
    ...(displayContent.length > 0 && { _meta: { [USER_DISPLAY_CONTENT_META_KEY]: display } })
  }
}

function contentBlockToAcp(part: ResolvedContent) {
  // Text and image parts already have the protocol's form. A file goes as a link, not with its
  // content.
  if (part.type !== "file") return part
  const { path, name, mimeType, size } = part
  return {
    type: "resource_link" as const,
    uri: pathToFileURL(path).href,
    name,
    ...(mimeType !== undefined && { mimeType }),
    ...(size !== undefined && { size })
  }
}

/** Throws when a picture in it is none. */
export function userDisplayContentMetadataFromAcp(meta: Meta) {
  // Metadata of another form gives undefined and no error, so the caller can go on with the text.
  const stored = UserDisplayContentMetadataSchema.safeParse(
    meta?.[USER_DISPLAY_CONTENT_META_KEY]
  ).data
  return stored && { ...stored, content: stored.content.map(displayContentFromAcp) }
}

export function displayContentFromAcp(item: DisplayItem): AppDisplayItem {
  if (item.type !== "image") return item
  const { mimeType, name, data } = item
  // A field that is no string is passed on as empty text, which leaves the verdict on the picture
  // to ImageFile.
  const file = ImageFile.fromData({
    type: typeof mimeType === "string" ? mimeType : "",
    name: typeof name === "string" ? name : "",
    data: typeof data === "string" ? data : ""
  })
  if (!file.ok) throw file.error
  return { type: "image", file: file.value }
}

/** What the user had written; else, to be added to what came before, the words of the chunk. */
export function userMessageContentFromAcp({
  content,
  _meta
}: WithMeta & { readonly content: unknown }):
  | { readonly content: readonly AppDisplayItem[]; readonly replace: boolean }
  | undefined {
  const shown = userDisplayContentMetadataFromAcp(_meta)
  // An empty list does not count as shown, otherwise the message would replace its text with
  // nothing.
  if (shown && shown.content.length > 0) return { content: shown.content, replace: true }
  const text = textOfBlock(content)
  return text ? { content: [{ type: "text", text }], replace: false } : undefined
}

/** What a tool has written, with the changes that it made to files. */
export const toolCallContentTextFromAcp = (items: readonly unknown[]): string =>
  items
    .map((item) => {
      // Items that are no records, or of another type, add nothing. The texts are joined without a
      // separator.
      if (!isRecord(item)) return ""
      if (item["type"] === "content") return textOfBlock(item["content"]) ?? ""
      return item["type"] === "diff" ? formatDiff(item) : ""
    })
    .join("")

/**
 * Marks all old lines and then all new ones, without looking for those that are equal. Path a, old
 * "x\n" and new "y" give "--- a\n-x\n+y\n"; the empty last entry makes that final line break, so
 * the next item starts on its own line.
 */
const formatDiff = ({ path, oldText, newText }: Readonly<Record<string, unknown>>): string =>
  [`--- ${String(path)}`, ...markLines("-", oldText), ...markLines("+", newText), ""].join("\n")

/**
 * One line break at the end is taken off first, or the split would add a line with nothing but the
 * mark. A new file, whose old text is no string, gets no lines for it.
 */
const markLines = (mark: string, text: unknown): string[] =>
  typeof text === "string" && text !== ""
    ? text
        .replace(/\n$/, "")
        .split("\n")
        .map((line) => `${mark}${line}`)
    : []
