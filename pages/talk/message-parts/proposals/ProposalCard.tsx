/*
 * Draws the frame that proposals share: icon, title, description, an optional fold with the
 * details, and either a save button or a note that it is saved. It saves nothing itself; isSaved,
 * isSaving and onSave come from the caller, and the only state held here is whether the details
 * are open.
 */
import { useState, type ReactNode } from "react"
import {
  cn,
  IconCheck,
  IconChevronDownSm,
  SivoButton,
  SivoButtonTailIcon,
  type IconComponent,
  Accordion
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCanActOnMessage } from "./useCanActOnMessage.ts"

/**
 * The caller owns the saving state: isSaved replaces the button with the note, and isSaving shows
 * the button as loading.
 */
export interface ProposalCardProps {
  readonly icon: IconComponent
  readonly title: string
  readonly description: string | undefined
  readonly isSaved: boolean
  readonly isSaving: boolean
  readonly onSave: () => void
  /** All that would be saved. */
  readonly children?: ReactNode
}

/** Something that the assistant has written for the user to keep. */
export function ProposalCard({
  icon: Icon,
  title,
  description,
  isSaved,
  isSaving,
  onSave,
  children
}: ProposalCardProps) {
  const t = useTranslations("Chat.message.proposal")
  // Governs the save button alone; the details can be opened even where the user cannot act.
  const canAct = useCanActOnMessage()
  // Details start closed. Falsy children, such as the false or empty string from a caller's "&&",
  // remove the toggle, so the fold then stays shut. Once there is a toggle, its aria-expanded and
  // the turned chevron follow this same value.
  const [isOpen, setOpen] = useState(false)
  return (
    <section
      aria-label={title}
      className="-mx-hang rounded-card-md bg-card px-hang py-3 text-ui-sm shadow-card ring-1 ring-default"
    >
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <div className="flex min-w-0 flex-1 basis-60 items-start gap-2">
          <Icon size={16} aria-hidden className="mt-px shrink-0 text-muted" />
          <div className="min-w-0">
            <p className="font-medium wrap-anywhere">{title}</p>
            {description && <p className="wrap-anywhere text-muted">{description}</p>}
          </div>
        </div>
        <div className="flex min-h-7 items-center gap-1">
          {children && (
            <SivoButton
              variant="ghost"
              aria-expanded={isOpen}
              onClick={() => setOpen(!isOpen)}
              className="aria-expanded:bg-transparent"
            >
              {t("details")}
              <SivoButtonTailIcon
                icon={IconChevronDownSm}
                className={cn("transition-[rotate]", isOpen && "rotate-180")}
              />
            </SivoButton>
          )}
          {isSaved ? (
            <span role="status" className="flex items-center gap-1.5 text-muted">
              <IconCheck size={16} aria-hidden className="text-success" />
              {t("saved")}
            </span>
          ) : (
            <SivoButton
              variant="secondary"
              aria-label={t("save_label", { title })}
              isDisabled={!canAct}
              isLoading={isSaving}
              onClick={onSave}
            >
              {t("save")}
            </SivoButton>
          )}
        </div>
      </div>
      <Accordion isOpen={isOpen}>
        <div className="mt-3 max-h-80 overflow-y-auto border-t border-default pt-3">{children}</div>
      </Accordion>
    </section>
  )
}
