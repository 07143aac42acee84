import { useEffect, useEffectEvent } from "react"
import { useChatComposer, useChatInputFormController } from "../composer/index.ts"
import { useCanvasCommentsActions } from "./comments/canvasCommentsContext.tsx"
import { useCanvaContext } from "./open/CanvaContext.ts"

/** Stands in a chat's composer, and keeps it and the documents beside the chat in step. Draws nothing. */
export function CanvasesInComposer() {
  usePendingComments()
  useQuoteOfOpenCanva()
  return null
}

function usePendingComments(): void {
  const comments = useChatInputFormController({ name: "reviewComments" }).field.value
  const { setPendingComments } = useCanvasCommentsActions()
  useEffect(() => setPendingComments(comments), [setPendingComments, comments])
  useEffect(() => () => setPendingComments(null), [setPendingComments])
}

/** The quote comes and goes with its document. Taken out or sent, it is over. */
function useQuoteOfOpenCanva(): void {
  const composer = useChatComposer()
  const { openCanva, visibleQuote, dismissQuote } = useCanvaContext()
  const content = visibleQuote?.content
  const canvaType = openCanva?.type
  const dismiss = useEffectEvent(dismissQuote)
  useEffect(() => {
    if (content === undefined) return undefined
    composer.setQuoteOrigin({
      quote_source: "canva",
      ...(canvaType !== undefined && { canva_type: canvaType })
    })
    composer.setValues({ quote: content })
    const unsubscribe = composer.form.subscribe({
      formState: { values: true },
      callback({ values }) {
        if (values.quote !== content) dismiss()
      }
    })
    return () => {
      unsubscribe()
      composer.setQuoteOrigin(null)
      if (composer.getValues().quote === content) composer.setValues({ quote: null })
    }
  }, [composer, content, canvaType])
}
