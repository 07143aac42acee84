/*
 * Splits a user's message into what the agent reads and what pages show again later. For the
 * agent, annotations are gathered into one resource at the front, mentions melt into the text, and
 * files become image blocks or links. The display content is made from the untouched parts in
 * their first order, because the blocks no longer tell where a remark or mention stood.
 */
import { pathToFileURL } from "node:url"
import type {
  AppServerContentBlock,
  UserDisplayContent
} from "#shared/desktop/agent-runtime/content.ts"
import { ImageFile } from "#shared/records/chat-files/index.ts"
import type { MessageContext } from "#shared/service/code/content.ts"
import { joinWords } from "#shared/service/code/joinWords.ts"
import { pluginMentionText } from "#shared/service/code/pluginMentionText.ts"
import {
  displayContentToAppServer,
  USER_DISPLAY_CONTENT_HOST,
  USER_DISPLAY_CONTENT_VERSION
} from "./displayContent.ts"
import { formatAnnotationsForModel } from "./formatAnnotationsForModel.ts"
import type { TurnAttachment, TurnContentPart } from "./TurnContent.ts"

/** What the agent reads of a message, and how pages show it again later. */
export interface TurnInput {
  readonly input: readonly ModelBlock[]
  /** Absent when the text says it all. */
  readonly userDisplayContent?: UserDisplayContent
  /** What apps tell the agent along with it. */
  readonly messageContext?: MessageContext
}

/** The blocks that this app writes. */
export type ModelBlock =
  | TextBlock
  | { readonly type: "resource"; readonly resource: KnownResource }
  | {
      readonly type: "image"
      readonly attachment: Omit<ImageBlock["attachment"], "source"> & {
        /**
         * Narrowed to files on disk, so that the queue's writer can rely on a path being there.
         */
        readonly source: FileSource
      }
    }

type BlockOf<Type> = Extract<AppServerContentBlock, { readonly type: Type }>
type TextBlock = BlockOf<"text">
type ImageBlock = BlockOf<"image">
type KnownResource = Extract<BlockOf<"resource">["resource"], { readonly kind: "text" | "link" }>
type FileSource = Extract<ImageBlock["attachment"]["source"], { readonly kind: "file" }>

type TextPart = Extract<TurnContentPart, { readonly type: "text" }>
type AnnotationPart = Extract<TurnContentPart, { readonly type: "annotation" }>

const ANNOTATIONS_RESOURCE_URI = "oska://annotations"

export function turnInputToAppServer(content: readonly TurnContentPart[]): TurnInput {
  // Taken out before mentions are joined, so a remark between a mention and a text doesn't keep
  // the two apart.
  const annotations = content.filter((part) => part.type === "annotation")
  const rest = content.filter((part) => part.type !== "annotation")
  const input = [
    ...(annotations.length > 0 ? [annotationsResource(annotations)] : []),
    ...withMentionsInText(rest).flatMap(contentBlocksToAppServer)
  ]
  // A mention isn't text in this sense: its block for the agent is, but its name would be lost
  // without display content. An empty message also passes and has no display content.
  if (content.every(({ type }) => type === "text")) return { input }
  return {
    input,
    userDisplayContent: {
      version: USER_DISPLAY_CONTENT_VERSION,
      host: USER_DISPLAY_CONTENT_HOST,
      content: content.map(displayContentToAppServer)
    }
  }
}

const annotationsResource = (annotations: readonly AnnotationPart[]): ModelBlock => ({
  type: "resource",
  resource: {
    kind: "text",
    uri: ANNOTATIONS_RESOURCE_URI,
    mediaType: "text/plain",
    text: formatAnnotationsForModel(annotations)
  }
})

/** A mention becomes a word of the text around it. Texts that no mention parts stay apart. */
export function withMentionsInText(
  content: readonly Exclude<TurnContentPart, AnnotationPart>[]
): (TextPart | TurnAttachment)[] {
  const blocks: (TextPart | TurnAttachment)[] = []
  for (const [index, part] of content.entries()) {
    const isMention = part.type === "plugin_mention"
    const block = isMention ? { type: "text" as const, text: pluginMentionText(part) } : part
    const last = blocks.at(-1)
    const isJoined = isMention || content[index - 1]?.type === "plugin_mention"
    // Next to a file there is no text to join, so a mention after a file starts a block of its
    // own.
    if (isJoined && block.type === "text" && last?.type === "text") {
      // Puts a new object in place of the last block, which may be the caller's own part and must
      // not be changed.
      blocks[blocks.length - 1] = { type: "text", text: joinWords(last.text, block.text) }
    } else {
      blocks.push(block)
    }
  }
  return blocks
}

export function contentBlocksToAppServer(part: TextPart | TurnAttachment): ModelBlock[] {
  if (part.type === "text") return [part]
  const { path, name, size } = part
  // The name helps where the type is missing: "a.png" with an empty type gives image/png. The
  // result is also a cleaned type, image/jpeg for image/jpg, so it is passed on in place of the
  // part's own.
  const imageType = ImageFile.supportedMimeType({ type: part.mimeType, name })
  if (imageType) {
    const attachment = { source: { kind: "file" as const, path }, alias: name, mimeType: imageType }
    return [{ type: "image", attachment }]
  }
  // The link needs an encoded address, "the%20plan.pdf", while the note below gives the plain path
  // with its space, as file tools take it.
  const uri = pathToFileURL(path).href
  return [
    { type: "resource", resource: { kind: "link", uri, name, mediaType: part.mimeType, size } },
    { type: "text", text: attachmentLinkNote(path) }
  ]
}

const attachmentLinkNote = (path: string): string => `The attached file is at ${path}`
