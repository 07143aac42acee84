/*
 * Binds the translated texts of rows to plain names, so that the code choosing a line needs
 * neither a hook nor a message key. Fixed texts are translated when the object is built, those
 * with numbers on each call.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"

/** What rows say of bots. */
export interface OskaRowCopy {
  readonly tag: string
  readonly thinking: string
  readonly quiet: string
  readonly didntReply: string
  readonly refused: string
  readonly kivetOffline: string
  readonly kivetUnavailable: string
  readonly setupWaits: string
  readonly offline: (unreachable: number) => string
  readonly working: (working: number) => string
  readonly waiting: (waiting: number) => string
  readonly approvalsWaiting: (waiting: number) => string
  readonly questionsWaiting: (waiting: number) => string
  /**
   * Both are plain numbers, so the compiler won't notice if they are swapped: working comes first.
   */
  readonly workingAndWaiting: (working: number, waiting: number) => string
}

export function useOskaRowCopy(): OskaRowCopy {
  const t = useTranslations("Bots.rows")
  // Stays the same object while `t` does, so it can stand among the dependencies of other hooks.
  return useMemo(() => toOskaRowCopy(t), [t])
}

/**
 * Takes the translator as an argument, so it can also be called where hooks can't.
 */
export const toOskaRowCopy = (t: ReturnType<typeof useTranslations<"Bots.rows">>): OskaRowCopy => ({
  tag: t("draft"),
  thinking: t("thinking"),
  quiet: t("quiet"),
  didntReply: t("didnt_reply"),
  refused: t("refused"),
  kivetOffline: t("cannot_go_on"),
  kivetUnavailable: t("unavailable"),
  setupWaits: t("setup_waits"),
  offline: (count) => t("offline", { count }),
  working: (count) => t("working", { count }),
  waiting: (count) => t("waiting", { count }),
  approvalsWaiting: (count) => t("approvals_waiting", { count }),
  questionsWaiting: (count) => t("questions_waiting", { count }),
  workingAndWaiting: (working, waiting) => t("working_and_waiting", { working, waiting })
})
