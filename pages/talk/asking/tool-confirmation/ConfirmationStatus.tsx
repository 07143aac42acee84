/*
 * Turns a status word into a small mark: a spinner while loading, a check on success, and a cross
 * on error that explains itself in a tooltip when there is a detail to tell.
 */
import {
  IconCircleCheck,
  IconCircleXmark,
  SivoLoader,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../base/design-system/index.ts"

export interface ConfirmationStatusProps {
  /** Anything else than "loading", "success" and "error" shows nothing. */
  readonly status: string
  readonly failedDetail?: string | undefined
}

/** What became of an answer. */
export function ConfirmationStatus({ status, failedDetail }: ConfirmationStatusProps) {
  if (status === "loading") return <SivoLoader size="sm" />
  if (status === "success")
    return <IconCircleCheck size={16} aria-hidden className="text-success" />
  // From here on the status is "error". The type is a plain string, so without this line any
  // unknown word would get the cross.
  if (status !== "error") return null
  const mark = <IconCircleXmark size={16} aria-hidden className="text-danger" />
  if (!failedDetail) return mark
  return (
    <SivoTooltip>
      <SivoTooltipTrigger aria-label={failedDetail}>{mark}</SivoTooltipTrigger>
      <SivoTooltipContent>
        <span className="text-subtle">{failedDetail}</span>
      </SivoTooltipContent>
    </SivoTooltip>
  )
}
