import type { ChunkOf } from "#shared/records/chat/index.ts"
import { IconSparkle } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { PartCard } from "../../message-parts/index.ts"
import { EnableSkillCard, type RequestedSkillView } from "./EnableSkillCard.tsx"
import { useEnableSkill } from "./useEnableSkill.ts"

/** An answer asks for skills that are off. It goes on once the user has decided about each. */
export function EnableSkillBlock({ part }: { readonly part: ChunkOf<"task_callback"> }) {
  const { isOpen, ...card } = useEnableSkill(part)
  const { skills, trouble } = card
  if (isOpen) return skills.length === 0 && !trouble ? null : <EnableSkillCard {...card} />
  if (part.result.status !== "submitted") {
    return <SkillsOutcome skills={skills} outcome={part.result.status} />
  }
  return outcomes.map((outcome) => (
    <SkillsOutcome
      key={outcome}
      skills={skills.filter(({ status }) => status === outcome)}
      outcome={outcome}
    />
  ))
}

const outcomes = ["enabled", "skipped", "error"] as const

/** What the user has said to some of the skills. */
function SkillsOutcome({
  skills,
  outcome
}: {
  readonly skills: readonly RequestedSkillView[]
  readonly outcome: (typeof outcomes)[number] | "pending" | "canceled"
}) {
  const t = useTranslations("Chat.callback_cards.enable_skill")
  const format = useFormatter()
  if (skills.length === 0) return null
  const titles = skills.flatMap(({ title }) => title ?? [])
  // Some may have been deleted since.
  const areKnown = titles.length === skills.length
  return (
    <PartCard
      icon={IconSparkle}
      title={areKnown ? format.list(titles) : t("skills", { count: skills.length })}
      detail={t(`status.${outcome}`)}
    />
  )
}
