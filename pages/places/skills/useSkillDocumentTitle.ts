import { skipToken, useQuery } from "@tanstack/react-query"
import { useParams } from "@tanstack/react-router"
import { useTranslations } from "../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"

/** What the window is called while a skill is open. */
export function useSkillDocumentTitle(): string {
  const t = useTranslations("Skills")
  const { skillId }: { readonly skillId?: string } = useParams({ strict: false })
  const read = procedureUtils.skills.get.queryOptions(skillId ? { skillId } : skipToken)
  // The page itself asks for the skill.
  const { data: skill } = useQuery({ ...read, enabled: false }, queryClient)
  return skillId ? (skill?.title ?? t("overview.title")) : t("editor.new_skill")
}
