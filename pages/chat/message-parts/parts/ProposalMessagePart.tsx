/*
 * Draws a proposed change as a card, with one component for plugins and one for skills. Neither
 * offers anything to press; they only show what was proposed and whether it was saved.
 */
import { memo } from "react"
import { IconLightbulb, IconPuzzlePiece } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { PartCard } from "./PartCard.tsx"
import type { PartProps } from "./PartProps.ts"

/** A change to a plugin that the assistant proposes. */
export const PluginChangeProposalMessagePart = memo(function PluginChangeProposalMessagePart({
  part
}: PartProps<"plugin_change_proposal">) {
  const t = useTranslations("Chat.message.proposal")
  // The detail is `false` in any state but "validated", so the card then gets no second line of
  // text.
  return (
    <PartCard
      icon={IconPuzzlePiece}
      title={t("plugin", { name: part.pluginName })}
      detail={part.state === "validated" && t("saved")}
    />
  )
})

/** The same for a skill. */
export const SkillChangeProposalMessagePart = memo(function SkillChangeProposalMessagePart({
  part
}: PartProps<"skill_change_proposal">) {
  // Here the title is the same for each proposal, while the plugin's card names its plugin.
  const t = useTranslations("Chat.message.proposal")
  return (
    <PartCard
      icon={IconLightbulb}
      title={t("skill")}
      detail={part.state === "validated" && t("saved")}
    />
  )
})
