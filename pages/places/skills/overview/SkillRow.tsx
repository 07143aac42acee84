/*
 * Draws one skill of the list as a row with its title, a switch and, for those who may do more, a
 * menu. The row changes nothing itself: a click on it navigates, and the rest goes to the
 * callbacks of the parent. The switch shows isEnabled from the skill, so it moves only when the
 * parent passes a changed one.
 */
import { memo } from "react"
import type { Skill } from "#shared/service/skills.ts"
import {
  IconDots,
  IconShare,
  IconSparkle,
  IconTrash,
  IconUser,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing,
  SivoSwitch
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { getSkillPath } from "../skillPaths.ts"
import { isForcedOn } from "./enablePolicy.ts"

export interface SkillRowProps {
  readonly skill: Skill
  /**
   * The row is memoized and compares its props by identity, so a callback made anew at each render
   * of the list would redraw the rows in sight.
   */
  readonly onSwitch: (skill: Skill, isEnabled: boolean) => void
  readonly onShare: (skillId: string) => void
  /**
   * Gets the id alone, as onShare does, because the parent keeps just the id of the open dialog.
   * onSwitch and onDelete get the whole skill.
   */
  readonly onSetPolicy: (skillId: string) => void
  readonly onDelete: (skill: Skill) => void
}

/** Leads to the skill's own page. Scrolling draws only those that come into sight. */
export const SkillRow = memo(function SkillRow({ skill, onSwitch, ...actions }: SkillRowProps) {
  const t = useTranslations("Skills.overview.toggle")
  const { push } = useAppNavigationActions()
  const { skillId, title, description, isEnabled, isOwner, canSetEnablePolicy } = skill
  // Read from the policy and not from isEnabled: a skill that is merely on can still be switched
  // off, while a forced one locks the switch and says why in its title.
  const isForced = isForcedOn(skill)
  return (
    <SivoListItem separator={false} onClick={() => push(getSkillPath(skillId))}>
      <SivoListItemLeading isFramed>
        <IconSparkle aria-hidden />
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>{title}</SivoListItemLabel>
        {description !== "" && (
          <SivoListItemDescription className="truncate">{description}</SivoListItemDescription>
        )}
      </SivoListItemContent>
      <SivoListItemTrailing>
        {(isOwner || canSetEnablePolicy) && <SkillMenu skill={skill} {...actions} />}
        <SivoSwitch
          aria-label={t("label", { title })}
          title={isForced ? t("forced_on") : undefined}
          isDisabled={isForced}
          checked={isEnabled}
          onCheckedChange={(isOn) => onSwitch(skill, isOn)}
        />
      </SivoListItemTrailing>
    </SivoListItem>
  )
})

/**
 * Rendered only for an owner or somebody who may set the policy, so the menu has at least one
 * item. Somebody with the policy right alone sees that item without the separator, which belongs
 * to the owner's delete.
 */
function SkillMenu({ skill, onShare, onSetPolicy, onDelete }: Omit<SkillRowProps, "onSwitch">) {
  const t = useTranslations("Skills.overview.actions")
  const { skillId, title, isOwner, canSetEnablePolicy } = skill
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconDots}
          aria-label={t("label", { title })}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        {isOwner && (
          <SivoDropdownMenuItem icon={IconShare} onSelect={() => onShare(skillId)}>
            {t("share")}
          </SivoDropdownMenuItem>
        )}
        {canSetEnablePolicy && (
          <SivoDropdownMenuItem icon={IconUser} onSelect={() => onSetPolicy(skillId)}>
            {t("policy")}
          </SivoDropdownMenuItem>
        )}
        {isOwner && (
          <>
            <SivoDropdownMenuSeparator />
            <SivoDropdownMenuItem icon={IconTrash} isDestructive onSelect={() => onDelete(skill)}>
              {t("delete")}
            </SivoDropdownMenuItem>
          </>
        )}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
