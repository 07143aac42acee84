import {
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel
} from "../../../base/design-system/index.ts"

interface ExternalLinkDialogContentProps {
  /** Absent where the domain cannot be trusted for good. */
  readonly trustDomainLabel?: string | undefined
  readonly onTrustDomainChange: (isTrusted: boolean) => void
}

/** Offers not to be asked again, below the question whether a link may be opened. */
export function ExternalLinkDialogContent({
  trustDomainLabel,
  onTrustDomainChange
}: ExternalLinkDialogContentProps) {
  if (!trustDomainLabel) return null
  return (
    <SivoCheckboxContainer className="mt-3">
      <SivoCheckbox onCheckedChange={(isChecked) => onTrustDomainChange(isChecked === true)} />
      <SivoCheckboxLabel>{trustDomainLabel}</SivoCheckboxLabel>
    </SivoCheckboxContainer>
  )
}
