/*
 * Builds a full canvas record from a draft chunk and its place in the chat, filling what a draft
 * lacks with fixed values.
 */
import type { CanvasRecord } from "../canvas/CanvasRecord.ts"
import type { ChunkOf } from "./ContentChunk.ts"

interface DraftPlace {
  readonly chatId?: string | undefined
  readonly messageId?: string | undefined
  readonly messageVersion?: number | undefined
}

/** What stands for a document while the answer is still writing it. */
export function getSyntheticDraftCanva(
  { draftId, canvasType, content, folder, language, title }: ChunkOf<"draft_canva">,
  { chatId = "", messageId, messageVersion }: DraftPlace
): CanvasRecord {
  // Taken anew on each call, so two records of one draft can differ in their dates while `version`
  // stays 0.
  const now = new Date()
  // A draft without `canvasType` counts as markdown, and `options` stays null unless a language is
  // given.
  return {
    id: draftId,
    version: 0,
    status: "active",
    role: "assistant",
    identifier: "draft",
    type: canvasType ?? "text/markdown",
    turn: 0,
    content,
    folder,
    files: null,
    options: language === undefined ? null : { language },
    readonly: false,
    title: title ?? null,
    createdAt: now,
    contentUpdatedAt: now,
    createdById: null,
    chatId,
    parentId: null,
    parentVersion: null,
    messageId: messageId ?? null,
    messageVersion: messageVersion ?? null,
    order: 0,
    prevVersion: null,
    nextVersion: null,
    versionCount: 1,
    versionIndex: 0
  }
}
