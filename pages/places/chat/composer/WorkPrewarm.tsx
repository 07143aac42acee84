/*
 * Renders nothing and only watches the composer around it. When a message appears, it gathers the
 * current choices and hands them to the prewarm function, which decides whether a request goes
 * out.
 */
import { useEffect, useEffectEvent } from "react"
import { useSession } from "../../../service/account/index.ts"
import { useChatComposer, useHasMessage } from "../../../talk/composer/index.ts"
import { useKvCachePrewarm } from "./useKvCachePrewarm.ts"

/** In the composer of a work chat: as soon as somebody writes, the service gets ready. */
export function WorkPrewarm({ chatId }: { readonly chatId: string | null }) {
  const composer = useChatComposer()
  const hasMessage = useHasMessage()
  const prewarm = useKvCachePrewarm(useSession()?.session ?? null)
  const begin = useEffectEvent(() => {
    // Read at the moment of asking, so changes to these values alone cause no request.
    const { libraries, mode, modelConfig } = composer.getValues()
    const { timeZone, locale } = Intl.DateTimeFormat().resolvedOptions()
    prewarm({
      ...(chatId === null ? { context: "blank", mode } : { context: "existing_work_chat", chatId }),
      clientPromptData: { timeZone, locale },
      libraryIds: libraries.map(({ id }) => id),
      ...(modelConfig && { modelConfig })
    })
  })
  // Runs when the message goes from absent to present, not at each key. Emptying the field and
  // writing again asks once more.
  useEffect(() => {
    if (hasMessage) begin()
  }, [hasMessage])
  return null
}
