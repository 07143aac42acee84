import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOptionalCanvaContext } from "../open/CanvaContext.ts"

/** Most saves are over before anybody wonders. */
const SAVING_NOTICE_DELAY_MS = 400
const SAVING_NOTICE_TOAST_ID = "canvas-saving-on-send"

/** Saves the open document, if there is one, before a message goes. Says so where that takes a while or fails. */
export function useFlushCanvaBeforeChat(): () => Promise<void> {
  const t = useTranslations("Chat.canvas")
  const canva = useOptionalCanvaContext()
  return useSivoStableCallback(async () => {
    if (!canva?.openCanva) return
    const timer = setTimeout(
      () =>
        toast.loading(
          { title: t("saving_on_send.title"), description: t("saving_on_send.description") },
          { id: SAVING_NOTICE_TOAST_ID, duration: Infinity }
        ),
      SAVING_NOTICE_DELAY_MS
    )
    try {
      if ((await canva.flushActiveCanvaBeforeChat()) === "saved") return
    } finally {
      clearTimeout(timer)
      toast.dismiss(SAVING_NOTICE_TOAST_ID)
    }
    toast.warning({
      title: t("unsaved_on_send.title"),
      description: t("unsaved_on_send.description")
    })
  })
}
