/*
 * Shows the enable policies as radio buttons and hands the chosen one to onSubmit. The choice
 * lives in the dialog until Save is clicked, so closing it discards the choice. It saves nothing
 * itself: the parent does that and reports back through isSaving.
 */
import { useState } from "react"
import {
  DREVO_SKILL_ENABLE_STATE,
  type SkillEnableState
} from "#shared/records/skills/enableState.ts"
import type { Skill } from "#shared/service/skills.ts"
import {
  SivoButton,
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoRadio,
  SivoRadioContainer,
  SivoRadioDescription,
  SivoRadioGroup,
  SivoRadioLabel
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getSkillEnablePolicy } from "./enablePolicy.ts"

export interface SkillEnablePolicyDialogProps {
  readonly skill: Skill
  readonly isSaving: boolean
  /**
   * Called for Cancel and each other way of closing. The dialog is always drawn open, so it goes
   * away only when the parent stops rendering it.
   */
  readonly onClose: () => void
  /** Closes the dialog, or leaves it open when it did not work. */
  readonly onSubmit: (enablePolicy: SkillEnableState) => void
}

const policies = Object.values(DREVO_SKILL_ENABLE_STATE)

/** Asks for whom a skill is on. */
export function SkillEnablePolicyDialog({
  skill,
  isSaving,
  onClose,
  onSubmit
}: SkillEnablePolicyDialogProps) {
  const t = useTranslations("Skills.overview.policy")
  // The stored policy is a plain string, so it is looked up among the known ones. Both a missing
  // and an unknown one give undefined.
  const current = policies.find((policy) => policy === getSkillEnablePolicy(skill))
  // Without a known policy the choice begins at DefaultOff. The initial value counts on the first
  // render only: a skill that changes while the dialog is open does not move the choice.
  const [chosen, setChosen] = useState(current ?? DREVO_SKILL_ENABLE_STATE.DefaultOff)
  const title = t("title", { title: skill.title })
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle className="wrap-anywhere">{title}</SivoDialogTitle>
        <SivoRadioGroup
          aria-label={title}
          value={chosen}
          onValueChange={(value) => setChosen(value as SkillEnableState)}
          className="gap-3"
        >
          {policies.map((policy) => (
            <SivoRadioContainer key={policy}>
              <SivoRadio value={policy} />
              <SivoRadioLabel>{t(policy)}</SivoRadioLabel>
              <SivoRadioDescription>{t(`${policy}_description`)}</SivoRadioDescription>
            </SivoRadioContainer>
          ))}
        </SivoRadioGroup>
        <SivoDialogFooter>
          <SivoDialogClose asChild>
            <SivoButton variant="secondary">{t("cancel")}</SivoButton>
          </SivoDialogClose>
          <SivoButton isLoading={isSaving} onClick={() => onSubmit(chosen)}>
            {t("save")}
          </SivoButton>
        </SivoDialogFooter>
      </SivoDialogContent>
    </SivoDialog>
  )
}
