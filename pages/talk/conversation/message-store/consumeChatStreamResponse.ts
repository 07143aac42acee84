import type { QueryClient } from "@tanstack/react-query"
import { apply, isRootPatch, type StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import type { ChatMessage, ChatRecord } from "#shared/records/chat/index.ts"
import type { procedureUtils } from "../../../service/query/index.ts"
import { type ChatMessagesCache, upsertStoreMessage } from "../../chat-data/index.ts"
import { hasKnowledgeFileChange } from "../../message-model/index.ts"
import {
  ChatCompletionFrontendError,
  ChatCompletionFrontendErrorStage
} from "../reply-stream/ChatCompletionFrontendError.ts"
import type { CompletionTimer } from "../reply-stream/createCompletionTimer.ts"
import type { ChatBootstrap, ChatStreamHandlers } from "../reply-stream/parseComplexResponse.ts"
import { createStreamedDraftCanvasReporter } from "./createStreamedDraftCanvasReporter.ts"
import { MessageMutationCache } from "./MessageMutationCache.ts"
import { createChunkJoiner } from "./reduceChunk.ts"
import { recordStreamedCanva } from "./streamedCanvas.ts"

/** The page's copies of what a reply changes. */
export interface ChatStores {
  readonly queryClient: QueryClient
  readonly procedureUtils: Pick<
    typeof procedureUtils,
    "canva" | "chat" | "knowledgeBase" | "project"
  >
  readonly messagesCache: ChatMessagesCache
}

export interface ConsumeChatStreamOptions extends ChatStores {
  readonly signal: AbortSignal
  readonly onBootstrap?: (bootstrap: ChatBootstrap) => void
  /** Hears of each patch of a message before it is applied. */
  readonly onMessagePatch?: ChatStreamHandlers["onPatchMessage"]
  /** Hears of each patched message as it is then. */
  readonly completionTimer?: CompletionTimer | undefined
  /** An answer begins to write a document. */
  readonly onDraftCanvas?: (canvas: CanvasRecord) => void
  /** The answer is complete, and its chat still has no title of the service's. */
  readonly onMissingGeneratedTitle?: (chat: ChatRecord) => void
}

export interface ChatStreamConsumer extends Pick<
  ChatStreamHandlers,
  "onBootstrap" | "onPatchMessage" | "onPatchChat" | "onPatchCanvas" | "onDone"
> {
  /** Once the reply has ended: an answer can have changed what the service knows. */
  readonly refreshKnowledgeAfterStream: () => void
}

/** Writes what one reply tells into the page's copies of the chat. */
export function consumeChatStreamResponse(options: ConsumeChatStreamOptions): ChatStreamConsumer {
  const { queryClient, procedureUtils, messagesCache, signal } = options
  const messages = new MessageMutationCache()
  /** By message: the last version that has changed. */
  const patchedVersions = new Map<string, number>()
  const reportDraftCanvas = createStreamedDraftCanvasReporter((canvas) => {
    recordStreamedCanva(canvas, "draft")
    options.onDraftCanvas?.(canvas)
  })
  /** By its key: which messages the page has not been given yet. */
  const changed = new Map<string, ChatMessage>()
  /** By its key: how to join a message's chunks. */
  const joiners = new Map<string, ReturnType<typeof createChunkJoiner>>()
  let chat: ChatRecord | null = null
  let isDone = false
  let patchErrorAfterDone: ChatCompletionFrontendError | null = null

  const writeChat = (record: ChatRecord): void => {
    chat = record
    queryClient.setQueryData(procedureUtils.chat.byId.queryKey({ id: record.id }), record)
  }

  /** Lines that came together are written together: a long chat is gone through once, not for each. */
  const writeLater = (message: ChatMessage): void => {
    if (changed.size === 0) queueMicrotask(writeChanged)
    changed.set(messages.getMessageKey(message.id, message.version), message)
  }

  const writeChanged = (): void => {
    for (const [messageKey, message] of changed) {
      const join = joiners.get(messageKey) ?? createChunkJoiner()
      joiners.set(messageKey, join)
      const { chatId, id: messageId, version: messageVersion, contentChunks } = message
      const key = { chatId, messageId, messageVersion }
      upsertStoreMessage(
        messagesCache,
        key
      )({
        ...message,
        contentChunks: contentChunks && [...join(contentChunks)]
      })
    }
    changed.clear()
  }

  const patchMessage = (
    id: string,
    version: number,
    patches: readonly StatePatch<ChatMessage>[]
  ): void => {
    if (!chat) throw new Error("A message changed before the reply had told its chat")
    const known = messages.get(id, version)
    const [first] = patches
    if (!known && !(first && isRootPatch(first))) {
      throw new Error("A message changed that the reply had not told")
    }
    const message = messages.set(id, version, apply(known as ChatMessage, patches))
    writeLater(message)
    options.completionTimer?.observeMessage(message)
    reportDraftCanvas(message)
  }

  return {
    onBootstrap(bootstrap) {
      const { projectId, id: chatId } = bootstrap.chat
      writeChat(bootstrap.chat)
      if (projectId !== null) {
        void queryClient.invalidateQueries({
          queryKey: procedureUtils.project.byId.queryKey({ id: projectId }),
          exact: false
        })
      }
      for (const message of bootstrap.messages) messages.set(message.id, message.version, message)
      // An answer may be complete before anybody follows it.
      const newest = bootstrap.messages.at(-1)
      if (newest?.role === "assistant") patchedVersions.set(newest.id, newest.version)
      messagesCache.setNewest({ chatId }, { items: bootstrap.messages })
      const listKey = procedureUtils.canva.all.queryKey({ chatId })
      const known = queryClient.getQueryData(listKey)?.items ?? []
      queryClient.setQueryData(listKey, { items: bootstrap.canvas })
      options.onBootstrap?.(bootstrap)
      // It may have written documents, too, or finished those that somebody reads.
      for (const canva of bootstrap.canvas) {
        const { role, messageId, messageVersion } = canva
        const isOfAnswer =
          role === "assistant" && messageId === newest?.id && messageVersion === newest.version
        const isNew = !known.some((other) => isSameCanvasVersion(other, canva))
        if (isOfAnswer && isNew) recordStreamedCanva(canva, "saved")
      }
    },

    onPatchMessage(id, version, patches) {
      if (patchErrorAfterDone) return
      options.onMessagePatch?.(id, version, patches)
      patchedVersions.set(id, version)
      try {
        patchMessage(id, version, patches)
      } catch (cause) {
        const error = new ChatCompletionFrontendError(
          ChatCompletionFrontendErrorStage.ApplyChatStreamMessagePatch,
          cause
        )
        // The answer is complete: it stays as it is.
        if (!isDone) throw error
        patchErrorAfterDone = error
      }
    },

    onPatchChat(patches) {
      if (chat) writeChat(apply(chat, patches))
    },

    onPatchCanvas(canvas) {
      recordStreamedCanva(canvas, "saved")
      queryClient.setQueryData(
        procedureUtils.canva.all.queryKey({ chatId: canvas.chatId }),
        (list) => ({
          items: [
            ...(list?.items ?? []).filter((other) => !isSameCanvasVersion(other, canvas)),
            canvas
          ]
        })
      )
    },

    onDone() {
      isDone = true
      if (chat && !chat.generatedTitle && !chat.userTitle) options.onMissingGeneratedTitle?.(chat)
    },

    refreshKnowledgeAfterStream() {
      if (!isDone || signal.aborted) return
      const hasChanged = [...patchedVersions].some(([id, version]) =>
        hasKnowledgeFileChange(messages.get(id, version)?.contentChunks ?? [])
      )
      if (!hasChanged) return
      void queryClient.invalidateQueries({ queryKey: procedureUtils.knowledgeBase.pathKey() })
    }
  }
}
