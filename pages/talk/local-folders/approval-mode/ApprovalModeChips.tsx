import { useId } from "react"
import { APPROVAL_MODES, type ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import {
  AcceptEditsPixelIcon,
  AskPixelIcon,
  AutoApprovePixelIcon,
  type IconComponent,
  SivoChip,
  SivoChipIcon,
  SivoToggleGroup
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ApprovalModeChoice } from "./useApprovalMode.ts"

/** The most careful one first. */
const choices: readonly { readonly id: ApprovalMode; readonly Icon: IconComponent }[] = [
  { id: APPROVAL_MODES.askAlways, Icon: AskPixelIcon },
  { id: APPROVAL_MODES.acceptEdits, Icon: AcceptEditsPixelIcon },
  { id: APPROVAL_MODES.acceptAll, Icon: AutoApprovePixelIcon }
]

/** What the assistant may do in shared folders without a question. */
export function ApprovalModeChips({ mode, select }: ApprovalModeChoice) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_mode")
  const nameId = useId()
  return (
    <div className="grid gap-1.5 px-3 pt-2 pb-2.5">
      <p id={nameId} className="text-ui-xs font-medium text-muted">
        {t("name")}
      </p>
      <SivoToggleGroup
        variant="separate"
        aria-labelledby={nameId}
        value={mode}
        onValueChange={(value) => {
          const chosen = choices.find(({ id }) => id === value)
          if (chosen) select(chosen.id)
        }}
        className="gap-1"
      >
        {choices.map(({ id, Icon }) => (
          <SivoChip key={id} value={id}>
            {/* Drawn in pixels, twelve each way. */}
            <SivoChipIcon icon={Icon} className="size-3!" />
            {t(`names.${id}`)}
          </SivoChip>
        ))}
      </SivoToggleGroup>
      <p className="text-ui-xs text-subtle">{t(`descriptions.${mode}`)}</p>
    </div>
  )
}
