/*
 * Shows a proposed skill with its text as markdown and saves it through the shared proposal hook.
 * A skillId marks a change to an existing skill; without one the proposal is a new skill, which
 * alters the title and what is refreshed after saving.
 */
import { useMutation } from "@tanstack/react-query"
import { memo } from "react"
import { IconSparkle, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { WendleMarkdown } from "../../../parts/markdown/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { markSkillProposalValidated, getChatMessagesCache } from "../../chat-data/index.ts"
import { MessageLink } from "../external-links/MessageLink.tsx"
import type { PartProps } from "../parts/PartProps.ts"
import { ProposalCard } from "./ProposalCard.tsx"
import { useProposalSaving } from "./useProposalSaving.ts"

/**
 * Kept outside the component so that the markdown gets the same object on each render.
 */
const markdownComponents = { a: MessageLink }

/** A new skill that the assistant has written, or a change to one. */
export const SkillChangeProposalMessagePart = memo(function SkillChangeProposalMessagePart({
  part
}: PartProps<"skill_change_proposal">) {
  const { skillId, title, description, markdown } = part
  const t = useTranslations("Chat.message.proposal")
  const { skills } = procedureUtils
  const { mutateAsync } = useMutation(skills.saveProposal.mutationOptions(), queryClient)
  const saving = useProposalSaving({
    part,
    save: mutateAsync,
    // Marks the proposal in the cached messages first, then has the list of skills fetched anew.
    // The single skill's query is invalidated only for a change, as a new skill has no id here to
    // look up.
    onSaved(target) {
      markSkillProposalValidated(getChatMessagesCache(), target)
      void queryClient.invalidateQueries(skills.list.queryFilter())
      if (skillId) void queryClient.invalidateQueries(skills.get.queryFilter({ skillId }))
    },
    onFailed: () => toast.error(t("skill_not_saved"))
  })
  return (
    <ProposalCard
      {...saving}
      icon={IconSparkle}
      title={t(skillId ? "skill_change" : "new_skill", { title: title || t("untitled_skill") })}
      description={description}
    >
      {markdown && (
        <WendleMarkdown isDone components={markdownComponents}>
          {markdown}
        </WendleMarkdown>
      )}
    </ProposalCard>
  )
})
