/*
 * Holds which document is open beside a chat, what is quoted of it and which editor has it, and
 * offers them through context. What the drawing depends on is state; the editor and the time of
 * the last message are refs, which the actions read when they are called. Around a message the
 * order matters: followSave first, then the flush, then the function that followSave gave, so that
 * it sees the document's target on both sides of the save.
 */
import { useMemo, useRef, useState, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { moveCanvasComments } from "../comments/canvasComments.ts"
import { CanvasCommentsProvider } from "../comments/canvasCommentsContext.tsx"
import type { FolderEditor } from "../flush/canvaEditors.ts"
import { flushCanvaEditorBeforeChat } from "../flush/flushCanvaEditorBeforeChat.ts"
import { flushFolderEditor } from "../flush/flushFolderEditor.ts"
import { resolveActiveCanvaQuote, type CanvaQuote } from "../quotes/resolveActiveCanvaQuote.ts"
import { CanvaContext, type CanvaContextValue } from "./CanvaContext.ts"

/** Then the message goes without what is still being saved, and the person learns it. */
const CHAT_FLUSH_TIMEOUT_MS = 5000

/**
 * Kept as one state, so the flag changes together with the document it belongs to.
 */
interface OpenCanva {
  readonly canva: CanvasRecord | null
  readonly areActionsDisabled: boolean
}

const nothingOpen: OpenCanva = { canva: null, areActionsDisabled: false }

/** Stands around one chat and the panels beside it. What it holds ends with the chat. */
export function CanvaProvider({ children }: { readonly children: ReactNode }) {
  const [open, setOpen] = useState(nothingOpen)
  const [quote, setQuote] = useState<CanvaQuote | null>(null)
  const [dismissedQuoteKey, setDismissedQuoteKey] = useState<string | null>(null)
  const activeEditor = useRef<FolderEditor | null>(null)
  /** When the last message went, by the page's clock. */
  const messageAt = useRef(0)
  const { canva: openCanva, areActionsDisabled } = open
  // Worked out on each render, not stored: a quote of version 3 is hidden while version 4 is open,
  // and can show again once version 3 is back.
  const { quoteKey, visibleQuote } = resolveActiveCanvaQuote({
    dismissedQuoteKey,
    openCanva,
    quote
  })
  // Made once, which works because the actions touch only refs and state setters. One that read
  // state directly would keep the value of the first render.
  const actions = useMemo(
    () =>
      ({
        setOpenCanva: (canva, options) =>
          setOpen(
            canva
              ? { canva, areActionsDisabled: options?.areActionsDisabled ?? false }
              : nothingOpen
          ),
        async flushActiveCanvaBeforeChat() {
          const result = await flushCanvaEditorBeforeChat({
            // Without an editor there is nothing to save, and that counts as done.
            flush: async () => !activeEditor.current || flushFolderEditor(activeEditor.current),
            timeoutMs: CHAT_FLUSH_TIMEOUT_MS
          })
          // Taken once the flush has come back, whatever its result, so typing during the wait is
          // not counted as later than the message.
          messageAt.current = performance.now()
          return result
        },
        readTyping() {
          const { getTarget, getTypedAt } = activeEditor.current ?? {}
          // 0 stands for no typing, also where there is no editor or it can't tell.
          const lastAt = getTypedAt?.() ?? 0
          if (!getTarget || lastAt === 0) return null
          return { lastAt, isSinceMessage: lastAt > messageAt.current, getTarget }
        },
        followSave() {
          const { getTarget } = activeEditor.current ?? {}
          // Read before the save, while getTarget is asked again when the returned function runs.
          // If the save made version 4 of version 3, the comments move from 3 to 4.
          const before = getTarget?.()
          return (comments) =>
            getTarget && before ? moveCanvasComments(comments, before, getTarget()) : comments
        },
        setQuote(next) {
          setQuote(next)
          // Whoever quotes a passage again wants to see it again.
          setDismissedQuoteKey(null)
        },
        setActiveEditor(editor) {
          activeEditor.current = editor
        }
      }) satisfies Partial<CanvaContextValue>,
    []
  )
  const value = useMemo(
    (): CanvaContextValue => ({
      ...actions,
      openCanva,
      areActionsDisabled,
      visibleQuote,
      // Stores the key of the quote as last rendered, which is why quoteKey is among the
      // dependencies.
      dismissQuote: () => setDismissedQuoteKey(quoteKey)
    }),
    [actions, openCanva, areActionsDisabled, visibleQuote, quoteKey]
  )
  return (
    <CanvaContext value={value}>
      <CanvasCommentsProvider>{children}</CanvasCommentsProvider>
    </CanvaContext>
  )
}
