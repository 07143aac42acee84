/*
 * Draws a controlled search input: the text lives with the caller, and both typing and clearing
 * reach it through `onQueryChange`. The button and Escape share `clear`, so they act alike.
 */
import { useRef, type ComponentProps } from "react"
import {
  IconMagnifier,
  IconXmark,
  SivoInput,
  SivoInputContainer,
  SivoInputLeadIcon,
  SivoInputTailButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useEscapeClears } from "./useEscapeClears.ts"

export interface SettingsSearchFieldProps extends Omit<
  ComponentProps<typeof SivoInput>,
  "value" | "onChange" | "ref"
> {
  /** Names the field and stands in it while it is empty. */
  readonly label: string
  readonly query: string
  readonly onQueryChange: (query: string) => void
}

/** A search field that Escape and a button empty. */
export function SettingsSearchField({
  label,
  query,
  onQueryChange,
  ...inputProps
}: SettingsSearchFieldProps) {
  const t = useTranslations("settings.search")
  const input = useRef<HTMLInputElement>(null)
  const clear = () => {
    onQueryChange("")
    // The button disappears once the query is empty, and the focus would be lost with it if it
    // were not moved to the input.
    input.current?.focus()
  }
  useEscapeClears(input, query !== "", clear)
  // The order of the input's props matters: a caller's props may replace the ones before the
  // spread, such as `placeholder`, but not `ref`, `value` or `onChange` after it.
  return (
    <SivoInputContainer>
      <SivoInputLeadIcon icon={IconMagnifier} />
      <SivoInput
        aria-label={label}
        placeholder={label}
        autoComplete="off"
        spellCheck={false}
        {...inputProps}
        ref={input}
        value={query}
        onChange={(event) => onQueryChange(event.target.value)}
      />
      {query !== "" && (
        <SivoInputTailButton
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("clear")}
          onClick={clear}
        />
      )}
    </SivoInputContainer>
  )
}
