import { useState } from "react"
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import {
  cn,
  IconCheck,
  IconShieldCheck,
  SivoButton,
  SivoLoader
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ButtonCommand } from "../tool-confirmation/ButtonCommand.tsx"
import { useIsArmed } from "../useIsArmed.ts"
import { CallbackCard } from "./CallbackCard.tsx"
import { CallbackTrouble } from "./CallbackTrouble.tsx"
import type { EnableSkillCardStatus } from "./enableSkillPlan.ts"

export interface RequestedSkillView {
  readonly id: string
  /** Absent until the service has told, and for a skill that it does not have. */
  readonly title: string | undefined
  readonly description: string | undefined
  readonly status: EnableSkillCardStatus
}

export interface EnableSkillCardProps {
  readonly skills: readonly RequestedSkillView[]
  /** Why the assistant wants them. */
  readonly reason: string
  readonly trouble: "skills_not_loaded" | "offline" | "not_sent" | null
  readonly onEnable: (id: string) => void
  readonly onSkip: (id: string) => void
  readonly onTryAgain: () => void
}

/** Asks for each skill whether the assistant may have it. */
export function EnableSkillCard({ skills, reason, trouble, ...actions }: EnableSkillCardProps) {
  const t = useTranslations("Chat.callback_cards")
  const [only] = skills.length === 1 ? skills : []
  const next = skills.find(({ status }) => isOpen(status))
  const isArmed = useIsArmed("enable skills")
  // Enter that is pressed twice means one skill.
  const isNextArmed = useIsArmed(next?.id ?? "")
  return (
    <CallbackCard
      kind="permission"
      title={
        only?.title
          ? t("enable_skill.title", { skill: only.title })
          : t("enable_skill.title_several", { count: skills.length })
      }
      aside={<IconShieldCheck size={16} aria-hidden className="mt-0.5 shrink-0" />}
    >
      {reason && <p className="wrap-anywhere">{reason}</p>}
      <ul className="-mb-1 grid divide-y divide-default">
        {skills.map((skill) => (
          <SkillRow
            key={skill.id}
            skill={skill}
            isOnly={skill === only}
            hasKeys={skill === next && isNextArmed}
            {...(isArmed && actions)}
          />
        ))}
      </ul>
      {trouble && (
        <CallbackTrouble
          text={t(`enable_skill.${trouble}`)}
          action={
            trouble === "offline"
              ? undefined
              : { label: t("try_again"), onClick: actions.onTryAgain }
          }
        />
      )}
    </CallbackCard>
  )
}

interface SkillRowProps extends Partial<Pick<EnableSkillCardProps, "onEnable" | "onSkip">> {
  readonly skill: RequestedSkillView
  /** The card's title names it. */
  readonly isOnly: boolean
  /** The card's keys decide about it. */
  readonly hasKeys: boolean
}

function SkillRow({ skill, isOnly, hasKeys, onEnable, onSkip }: SkillRowProps) {
  const t = useTranslations("Chat.callback_cards.enable_skill")
  const [enableButton, setEnableButton] = useState<HTMLElement | null>(null)
  const [skipButton, setSkipButton] = useState<HTMLElement | null>(null)
  const { id, status } = skill
  const title = skill.title ?? (status === "waiting" ? t("loading") : t("unknown_skill"))
  const canEnable = isOpen(status) || status === "skipped"
  return (
    <li
      className={cn(
        "flex gap-x-4 gap-y-2.5 py-2.5 first:pt-0",
        // As on the other cards, the buttons of a single question stand below it.
        isOnly ? "flex-col" : "flex-wrap items-center"
      )}
    >
      <div className={cn("min-w-0", !isOnly && "flex-1 basis-60")}>
        {!(isOnly && skill.title) && <p className="font-medium wrap-anywhere">{title}</p>}
        {skill.description && <p className="wrap-anywhere text-muted">{skill.description}</p>}
        {status === "enable_failed" && (
          <p role="alert" className="text-danger">
            {t("enable_failed")}
          </p>
        )}
      </div>
      <div className="flex min-h-7 items-center gap-2">
        <SkillStatus status={status} />
        {canEnable && (
          <SivoButton
            ref={setEnableButton}
            variant={status === "skipped" ? "ghost" : isOnly ? "primary" : "secondary"}
            aria-label={t("enable_label", { skill: title })}
            onClick={() => onEnable?.(id)}
          >
            {t(status === "enable_failed" ? "enable_again" : "enable")}
            {hasKeys && <ButtonCommand command={boundedCommands.approve} button={enableButton} />}
          </SivoButton>
        )}
        {(isOpen(status) || status === "unavailable") && (
          <SivoButton
            ref={setSkipButton}
            variant="ghost"
            aria-label={t("skip_label", { skill: title })}
            onClick={() => onSkip?.(id)}
          >
            {t("skip")}
            {hasKeys && <ButtonCommand command={boundedCommands.decline} button={skipButton} />}
          </SivoButton>
        )}
      </div>
    </li>
  )
}

function SkillStatus({ status }: Pick<RequestedSkillView, "status">) {
  const t = useTranslations("Chat.callback_cards.enable_skill.status")
  if (isOpen(status)) return null
  return (
    <span className="flex items-center gap-1.5 text-muted">
      {status === "waiting" && <SivoLoader size="sm" aria-hidden />}
      {status === "enabled" && <IconCheck size={16} aria-hidden className="text-success" />}
      {t(status)}
    </span>
  )
}

/** Whether the user still has to decide. */
const isOpen = (
  status: EnableSkillCardStatus
): status is Extract<EnableSkillCardStatus, "enable_required" | "enable_failed"> =>
  status === "enable_required" || status === "enable_failed"
