/*
 * Shows an alert that is open for as long as it is mounted, with quitting as its one button. The
 * click is tracked first and then sent as a command to the updates RPCs.
 */
import { TrackingEventName } from "#shared/telemetry/index.ts"
import type { MinimumVersionState, UpdateRpcs } from "#shared/updates/rpc.ts"
import {
  SivoAlertDialog,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle,
  SivoButton
} from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { useRpcRuntime } from "../../../rpc/index.ts"
import { track } from "../../../telemetry/index.ts"

export interface MinimumVersionDialogProps {
  /**
   * Null is ruled out here, so whoever renders the dialog has to check for it.
   */
  readonly state: NonNullable<MinimumVersionState>
}

/** Stands over the app as long as its service does not answer this version. */
export function MinimumVersionDialog({ state }: MinimumVersionDialogProps) {
  // The dialog's status is itself a key among these texts, so a new status needs a text of that
  // name.
  const t = useTranslations("minimumVersion")
  const runtime = useRpcRuntime<typeof UpdateRpcs>()
  const { currentVersion, minimumVersion, dialog } = state
  const quit = async (): Promise<void> => {
    track(TrackingEventName.DESKTOP_UPDATE_PROMPT_CLICKED, {
      current_version: currentVersion,
      minimum_version: minimumVersion,
      action: "quit",
      dialog_status: dialog.status
    })
    const command = "updates.quit"
    // The button does not wait for the promise, so a failure has to end here. The dialog then
    // still stands, and quitting can be tried again.
    try {
      await runtime.command(command)
    } catch (cause) {
      console.warn("Minimum version command failed", { cause, command })
    }
  }
  return (
    <SivoAlertDialog open>
      <SivoAlertDialogContent>
        <SivoAlertDialogHeader>
          <SivoAlertDialogTitle>{t("title")}</SivoAlertDialogTitle>
          <SivoAlertDialogDescription>
            {t("outdated", { currentVersion, minimumVersion })} {t(dialog.status)}
          </SivoAlertDialogDescription>
        </SivoAlertDialogHeader>
        <SivoAlertDialogFooter>
          <SivoButton onClick={() => void quit()}>{t("quit")}</SivoButton>
        </SivoAlertDialogFooter>
      </SivoAlertDialogContent>
    </SivoAlertDialog>
  )
}
