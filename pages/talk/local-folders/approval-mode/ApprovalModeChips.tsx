/*
 * Offers the approval modes as chips. It holds no state: the current mode and the setter come from
 * the caller, in the shape that `useApprovalMode` returns.
 */
import { APPROVAL_MODES, type ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import {
  AcceptEditsPixelIcon,
  AskPixelIcon,
  AutoApprovePixelIcon,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChoiceChips } from "../menu/ChoiceChips.tsx"
import type { ApprovalModeChoice } from "./useApprovalMode.ts"

/** The most careful one first. */
const choices: readonly { readonly id: ApprovalMode; readonly icon: IconComponent }[] = [
  { id: APPROVAL_MODES.askAlways, icon: AskPixelIcon },
  { id: APPROVAL_MODES.acceptEdits, icon: AcceptEditsPixelIcon },
  { id: APPROVAL_MODES.acceptAll, icon: AutoApprovePixelIcon }
]

/** What the assistant may do in shared folders without a question. */
export function ApprovalModeChips({ mode, select }: ApprovalModeChoice) {
  // Texts are looked up by mode id, so a new mode needs an entry under `names` and `descriptions`,
  // and one in `choices`, whose type does not demand every mode.
  const t = useTranslations("Chat.chat_input.local_folder.approval_mode")
  return (
    <ChoiceChips
      name={t("name")}
      choices={choices.map(({ id, icon }) => ({ id, icon, label: t(`names.${id}`) }))}
      value={mode}
      description={t(`descriptions.${mode}`)}
      onSelect={select}
    />
  )
}
