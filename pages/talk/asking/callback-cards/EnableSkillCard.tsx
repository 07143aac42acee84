/*
 * Turns the requested skills into the props of the shared `EnableCard`, one entry for each skill,
 * in the order given. The status of a skill decides everything that varies: `stateOf` maps it to
 * the state of the entry, and `describe` takes the status text, the failure and the button text
 * from it. The card keeps no state, and `onEnable`, `onSkip`, `onTryAgain` and `reason` pass
 * through untouched.
 */
import { IconShieldCheck } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { EnableCard, type EnableCardProps, type Requested } from "./EnableCard.tsx"
import type { EnableSkillCardStatus } from "./enableSkillPlan.ts"

export interface RequestedSkillView {
  readonly id: string
  /** Absent until the service has told, and for a skill that it does not have. */
  readonly title: string | undefined
  readonly description: string | undefined
  readonly status: EnableSkillCardStatus
}

export interface EnableSkillCardProps extends Pick<
  EnableCardProps,
  "reason" | "onEnable" | "onSkip" | "onTryAgain"
> {
  readonly skills: readonly RequestedSkillView[]
  readonly trouble: "skills_not_loaded" | "offline" | "not_sent" | null
}

/** Asks for each skill whether the assistant may have it. */
export function EnableSkillCard({ skills, trouble, ...card }: EnableSkillCardProps) {
  const t = useTranslations("Chat.callback_cards.enable_skill")
  // Undefined unless exactly one skill is asked for, so the title names a skill just when there is
  // no second one to leave out.
  const [only] = skills.length === 1 ? skills : []
  const describe = (skill: RequestedSkillView): Requested => {
    const { id, description, status } = skill
    const name = skill.title ?? t(status === "waiting" ? "loading" : "unknown_skill")
    const state = stateOf[status]
    // A failed skill gets a failure text in place of a status, and its button changes from
    // "enable" to "enable_again".
    const hasFailed = status === "enable_failed"
    return {
      id,
      name,
      isInTitle: skill === only && skill.title !== undefined,
      description,
      state,
      status: status === "enable_required" || hasFailed ? undefined : t(`status.${status}`),
      isBusy: status === "waiting",
      failure: hasFailed ? t("enable_failed") : undefined,
      enable: {
        text: t(hasFailed ? "enable_again" : "enable"),
        label: t("enable_label", { skill: skill.title ?? "none" })
      },
      skipLabel: t("skip_label", { skill: skill.title ?? "none" })
    }
  }
  return (
    <EnableCard
      {...card}
      icon={IconShieldCheck}
      title={
        only?.title
          ? t("title", { skill: only.title })
          : t("title_several", { count: skills.length })
      }
      requested={skills.map(describe)}
      trouble={trouble && { text: t(trouble), isOffline: trouble === "offline" }}
    />
  )
}

/**
 * The record type demands an entry for each status, so a status added to the plan does not compile
 * until it has a state here. A failed skill stays "open" like one that was never tried, while
 * "waiting" and "error" are "undecided".
 */
const stateOf: Readonly<Record<EnableSkillCardStatus, Requested["state"]>> = {
  enable_required: "open",
  enable_failed: "open",
  enabled: "enabled",
  skipped: "skipped",
  unavailable: "unavailable",
  waiting: "undecided",
  error: "undecided"
}
