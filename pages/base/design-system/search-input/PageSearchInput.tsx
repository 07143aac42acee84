import { IconMagnifier } from "../icons/actions.tsx"
import { IconXmark } from "../icons/IconXmark.ts"
import { SivoInput, type SivoInputProps } from "../input/SivoInput.tsx"
import {
  SivoInputContainer,
  SivoInputLeadIcon,
  SivoInputTailButton
} from "../input/SivoInputContainer.tsx"
import { SivoLoader } from "../loading/SivoLoader.tsx"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

export interface PageSearchInputProps extends Omit<SivoInputProps, "value" | "onChange" | "type"> {
  readonly value: string
  readonly onValueChange: (value: string) => void
  /** The results of what was typed are still to come. */
  readonly isSearching?: boolean | undefined
}

/** Searches a page. Give it a name: an `aria-label`, or a field around it. */
export function PageSearchInput({
  value,
  onValueChange,
  isSearching = false,
  size,
  className,
  ...inputProps
}: PageSearchInputProps) {
  const t = useUiTranslations("Ui.components.searchInput")
  return (
    <SivoInputContainer size={size} className={className}>
      <SivoInputLeadIcon icon={IconMagnifier} />
      <SivoInput
        dir="auto"
        {...inputProps}
        type="search"
        value={value}
        onChange={(event) => onValueChange(event.target.value)}
      />
      {isSearching && <SivoLoader size="xs" />}
      {value !== "" && (
        <SivoInputTailButton
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("clear")}
          onClick={(event) => {
            const container = event.currentTarget.parentElement
            onValueChange("")
            // The button goes; who has emptied the field mostly types on.
            container?.querySelector("input")?.focus()
          }}
        />
      )}
    </SivoInputContainer>
  )
}
