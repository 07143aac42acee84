/*
 * Words the title of a wait, going by its state first and its mode second. A finished wait tells
 * how long it took, a running one what it waits for or how long it sleeps. Durations are formatted
 * up front, while the text itself is looked up when the returned function gets its translator.
 */
import { formatDuration } from "../../../base/design-system/index.ts"
import type { HarnessStepOf } from "../HarnessStep.ts"
import { getHarnessStepsDurationMs } from "../harnessSummary.ts"
import { getWaitTargetGroups, type WaitTargetGroup } from "../session-work/waitTargets.ts"
import type { RootTranslator, TranslatedString } from "../TranslatedString.ts"

export function formatWaitTitle(step: HarnessStepOf<"wait">, locale: string): TranslatedString {
  const { state, mode, limitMs } = step
  if (state === "failed" || state === "interrupted") {
    return (t) => t(`Code.session.thread.wait.${state}`)
  }
  if (state === "done") return formatFinishedWait(step, locale)
  // A wait for input ignores its limit and names its targets instead.
  if (mode === "input") return formatWaitTargets(step, locale)
  return (t) =>
    limitMs === null
      ? t("Code.session.thread.wait.waiting")
      : t("Code.session.thread.wait.sleeping", { duration: formatDuration(limitMs, locale) })
}

function formatFinishedWait(step: HarnessStepOf<"wait">, locale: string): TranslatedString {
  const durationMs = getHarnessStepsDurationMs([step])
  // Without a known duration there is a text of its own, which also leaves out whether the time
  // ran out.
  if (durationMs === null) return (t) => t("Code.session.thread.wait.done_without_duration")
  const duration = formatDuration(durationMs, locale)
  return (t) =>
    t(`Code.session.thread.wait.${step.timedOut ? "done_timed_out" : "done"}`, { duration })
}

function formatWaitTargets(
  { targets = [] }: HarnessStepOf<"wait">,
  locale: string
): TranslatedString {
  const groups = getWaitTargetGroups(targets)
  // Absent targets count as none, and none must not reach the list format, which would give an
  // empty text.
  if (groups.length === 0) return (t) => t("Code.session.thread.wait.waiting")
  return (t) =>
    t("Code.session.thread.wait.waiting_for", {
      targets: new Intl.ListFormat(locale).format(
        groups.map((group) => formatWaitTargetGroupLabel(group, t))
      )
    })
}

export function formatWaitTargetGroupLabel(group: WaitTargetGroup, t: RootTranslator): string {
  // A single target goes by its own label; for other kinds, the kind is part of the translation
  // key and only the number is told.
  return group.kind === "target"
    ? group.target.label
    : t(`Code.session.thread.wait.${group.kind}`, { count: group.targets.length })
}
