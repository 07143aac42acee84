import { useState } from "react"
import { SivoButton, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { currentDriver } from "../browser/browserScreen.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"

interface ComputerControlsProps {
  /** It is signed in nowhere any more, and its browsers know nothing. */
  readonly onReset: () => void
}

/** Signs the bots' computer out everywhere. Not while somebody drives: they would lose what they are doing. */
export function ComputerControls({ onReset }: ComputerControlsProps) {
  const t = useTranslations("Bots.workspace.sign_ins")
  const { state } = useBotPageHost()
  const { computer } = useDadiVudClient()
  const { confirm } = useSivoConfirmDialog()
  const now = useNow()
  const driver = state.browser && currentDriver(state.browser.driver, now)
  const isHeld = driver != null && driver.kind !== "nobody"
  const [problem, setProblem] = useState<"held" | "sign_out_failed" | null>(null)
  const reset = async (): Promise<void> => {
    setProblem(null)
    try {
      const { done } = await computer.signOutEverywhere.mutate()
      if (done) onReset()
      else setProblem("held")
    } catch {
      setProblem("sign_out_failed")
    }
  }
  const shown = isHeld ? "held" : problem
  return (
    <div className="grid justify-items-end gap-1">
      <SivoButton
        variant="secondary"
        size="sm"
        isDisabled={isHeld}
        onClick={() =>
          confirm({
            title: t("ask"),
            description: t("explain"),
            confirm: { label: t("sign_out"), isDestructive: true, onClick: reset }
          })
        }
      >
        {t("sign_out")}
      </SivoButton>
      {shown && (
        <p role={problem ? "alert" : undefined} className="text-ui-xs text-muted">
          {t(shown)}
        </p>
      )}
    </div>
  )
}
