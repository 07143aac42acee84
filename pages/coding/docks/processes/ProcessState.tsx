/*
 * Turns the status of a process into a short translated text, with the time since its start while
 * it runs.
 */
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ElapsedTime } from "./ElapsedTime.tsx"

export type BackgroundProcess = CodeSessionState["backgroundProcesses"][number]

export interface ProcessStateProps {
  readonly process: BackgroundProcess
  readonly isStopping: boolean
}

/** What has become of a process, in a few words. */
export function ProcessState({ process, isStopping }: ProcessStateProps) {
  const t = useTranslations("Code.session.background_processes")
  const { status, exitCode, startedAt } = process
  if (status === "running") {
    return isStopping ? (
      t("stopping")
    ) : (
      <>
        {t("running")} · <ElapsedTime since={startedAt} />
      </>
    )
  }
  if (status === "stopped") return t("stopped")
  // Only 0 is a success. A process that ended without an exit code counts as failed, and its text
  // gets "none" in place of the number.
  return exitCode === 0 ? t("succeeded") : t("failed", { exitCode: exitCode ?? "none" })
}
