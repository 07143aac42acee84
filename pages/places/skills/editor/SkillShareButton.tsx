/*
 * Puts the sharing button into the top bar of a skill's page, with the data to share worked out
 * from the skill and the session.
 */
import type { UserSession } from "#shared/service/session.ts"
import type { Skill } from "#shared/service/skills.ts"
import { IconShare, PageLayout } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ShareDiscoveryButton } from "../../../parts/sharing/index.ts"
import { useSkillShareData } from "../sharing/useSkillShareData.ts"

export interface SkillShareButtonProps {
  /**
   * Greys out the button without hiding it; the editor sets this for everybody but the owner.
   */
  readonly isDisabled: boolean
  readonly session: UserSession
  readonly skill: Skill
}

/** Shares a skill from its own page. */
export function SkillShareButton({ isDisabled, session, skill }: SkillShareButtonProps) {
  const t = useTranslations("Shared.share_discovery")
  // `useSkillShareData` is a hook although it stands within the markup, so nothing may return
  // before it.
  return (
    <ShareDiscoveryButton
      context={useSkillShareData(skill, session)}
      trigger={
        <PageLayout.TopBar.QuickAction
          icon={IconShare}
          label={t("share_button_label")}
          isDisabled={isDisabled}
        />
      }
    />
  )
}
