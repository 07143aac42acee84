import { useEffect, useState } from "react"
import { quitChoices, type QuitChoice } from "#shared/desktop/code-settings/rpc.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeLocalSettings } from "./useCodeLocalSettings.ts"

/** What becomes of running tasks when the user quits. It shows at once, and goes back when refused. */
export function useQuitChoice() {
  const t = useTranslations("settings.general")
  const { readQuitRunningTasks, saveQuitRunningTasks } = useCodeLocalSettings()
  /** Null until the main process has said it. */
  const [choice, setChoice] = useState<QuitChoice | null>(null)

  useEffect(() => {
    let isCurrent = true
    readQuitRunningTasks().then(
      (answer) => isCurrent && setChoice(answer),
      () => {}
    )
    return () => {
      isCurrent = false
    }
  }, [readQuitRunningTasks])

  const change = (wanted: string): void => {
    const next = quitChoices.find((known) => known === wanted)
    if (!next) return
    setChoice(next)
    saveQuitRunningTasks(next).catch(() => {
      setChoice(choice)
      toast.error(t("notChanged"))
    })
  }
  return { choice, change }
}
