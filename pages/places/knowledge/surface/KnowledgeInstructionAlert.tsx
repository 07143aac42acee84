/*
 * Decides whether the instruction is shown, and shows it. The choice to dismiss it lives in state
 * for this mount and in local storage for later ones.
 */
import { useState } from "react"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getLocalStorage } from "../../../base/stored/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

/** Whether the user still has to be told what these documents do, and the way to end that for good. */
export function useKnowledgeInstructionAlert() {
  const { id } = useAuthenticatedSession().session.user
  // The user's id is part of the key, so people who share a browser dismiss it each for
  // themselves.
  const key = `knowledge-instruction-alert ${id}`
  // Read once, on mount. The loose comparison takes in both null, for no entry, and undefined, for
  // no storage, so the alert shows in either case.
  const [isVisible, setIsVisible] = useState(() => getLocalStorage()?.getItem(key) == null)
  const dismiss = (): void => {
    setIsVisible(false)
    getLocalStorage()?.setItem(key, "dismissed")
  }
  return { isVisible, dismiss }
}

export function KnowledgeDismissibleInstructionAlert() {
  const t = useTranslations("Knowledge.instruction")
  const { isVisible, dismiss } = useKnowledgeInstructionAlert()
  if (!isVisible) return null
  return (
    <SivoAlert title={t("title")}>
      {t("description")}
      <SivoAlert.SecondaryAction onClick={dismiss}>{t("dismiss")}</SivoAlert.SecondaryAction>
    </SivoAlert>
  )
}
