/*
 * Measures a message for the schema's length limit by adding up its plain text, review comments
 * and annotations. Each remark is split into its own words, its source and its anchor, with one
 * function for each kind of part. Lengths are those of JavaScript strings, so an emoji can count
 * as two or more.
 */
import type { EditorContent } from "../content/EditorContent.ts"
import type { Annotation } from "../input-data/Annotation.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import type {
  ReviewComment,
  ReviewCommentAnchor,
  ReviewCommentSource
} from "../input-data/ReviewComment.ts"

/** How much a message says, in characters: its text and all that is remarked with it. */
export function getContentLength({
  message,
  reviewComments,
  annotations
}: Pick<ChatInputRecord, "message" | "reviewComments" | "annotations">): number {
  // Chips add nothing, and neither files nor the quote are part of the sum.
  return (
    getPlainText(message).length +
    sum(reviewComments.map(reviewCommentContentLength)) +
    sum(annotations.map(annotationContentLength))
  )
}

/** The text of a content, without its chips. */
export const getPlainText = (content: EditorContent): string =>
  content.map((run) => (run.type === "text" ? run.content : "")).join("")

/**
 * A comment "1234" with the label "56" and no target gives 4 + 2 + 0 = 6.
 */
export const annotationContentLength = ({ comment, label, target }: Annotation): number =>
  comment.length + lengthOf(label) + (target ? passageLength(target.anchor) : 0)

const reviewCommentContentLength = ({ instruction, source, anchor }: ReviewComment): number =>
  instruction.length + getSourceContentLength(source) + getAnchorContentLength(anchor)

/**
 * Versions count by their digits: version 12 adds 2.
 */
export function getSourceContentLength(source: ReviewCommentSource): number {
  switch (source.type) {
    case "url":
      return source.url.length
    case "canvas":
      return source.canvaId.length + source.canvaType.length + String(source.canvaVersion).length
    case "assistant_message":
      return source.chatId.length + source.messageId.length + String(source.messageVersion).length
    // Adding a source type without a case above makes this call a type error, because the value is
    // then no longer never.
    default:
      return failOnUnknown(source)
  }
}

export function getAnchorContentLength(anchor: ReviewCommentAnchor): number {
  switch (anchor.type) {
    case "text":
      return passageLength(anchor)
    case "spreadsheet":
      // Ranges and selection are structures, so they count by their JSON text, with brackets,
      // quotes and commas.
      return (
        anchor.label.length +
        lengthOf(anchor.sheetName) +
        jsonLength(anchor.ranges) +
        jsonLength(anchor.selection)
      )
    case "presentation":
      return (
        jsonLength(anchor.selectedElements) +
        anchor.builderSlideId.length +
        lengthOf(anchor.pptxSlideId) +
        lengthOf(anchor.slideNumber) +
        jsonLength(anchor.region)
      )
    default:
      return failOnUnknown(anchor)
  }
}

const passageLength = (passage: {
  readonly textBefore: string
  readonly selectedText: string
  readonly textAfter: string
}): number => passage.textBefore.length + passage.selectedText.length + passage.textAfter.length

/**
 * Undefined gives 0, but the number 0 gives 1, for its one digit.
 */
const lengthOf = (value: string | number | undefined): number => String(value ?? "").length

/**
 * JSON.stringify returns undefined for undefined, hence the fallback to 0. Null becomes "null" and
 * counts 4, and ["a"] counts 5.
 */
const jsonLength = (value: unknown): number => JSON.stringify(value)?.length ?? 0

const sum = (lengths: readonly number[]): number => lengths.reduce((all, one) => all + one, 0)

/**
 * Reached at run time only by data that doesn't fit the types; it throws instead of counting such
 * a part as nothing.
 */
function failOnUnknown(kind: never): never {
  throw new Error(`Nothing is known of the length of ${JSON.stringify(kind)}`)
}
