/*
 * Loads the skill that is to be shared and shows the dialog once it is there. The caller holds the
 * id: an empty one turns the query off and hides the dialog. If loading fails, a toast says so and
 * `onOpenChange(false)` lets the caller clear the id.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import type { UserSession } from "#shared/service/session.ts"
import type { Skill } from "#shared/service/skills.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ShareDiscoveryDialog } from "../../../parts/sharing/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { skillRead } from "../reads.ts"
import { useSkillShareData } from "./useSkillShareData.ts"

export interface ListSkillShareDialogProps {
  /** Empty while nothing is to be shared. */
  readonly skillId: string
  readonly session: UserSession
  readonly onOpenChange: (isOpen: boolean) => void
}

/** Shares a skill of the list. Opens once the skill is there, or says that it doesn't come. */
export function ListSkillShareDialog({ skillId, ...dialog }: ListSkillShareDialogProps) {
  const t = useTranslations("Skills.editor")
  const { onOpenChange } = dialog
  const isWanted = skillId !== ""
  const read = { ...skillRead(procedureUtils, skillId), enabled: isWanted }
  const { data: skill, isLoadingError } = useQuery(read, queryClient)
  // True only if there is no skill to show. When one that was loaded before can't be refreshed,
  // the dialog stays.
  const isMissing = isWanted && isLoadingError
  useEffect(() => {
    if (!isMissing) return
    toast.error(t("load_failed"))
    // Whoever asks again then opens it anew.
    onOpenChange(false)
  }, [isMissing, onOpenChange, t])
  // The key gives each skill a dialog of its own, so no state passes from one to the next.
  return skill && isWanted && <SkillShareDialog key={skillId} skill={skill} {...dialog} />
}

interface SkillShareDialogProps extends Omit<ListSkillShareDialogProps, "skillId"> {
  readonly skill: Skill
}

/**
 * A component of its own, because `useSkillShareData` is a hook that needs a loaded skill and
 * can't be called under a condition.
 */
const SkillShareDialog = ({ skill, session, onOpenChange }: SkillShareDialogProps) => (
  <ShareDiscoveryDialog
    open
    onOpenChange={onOpenChange}
    context={useSkillShareData(skill, session)}
  />
)
