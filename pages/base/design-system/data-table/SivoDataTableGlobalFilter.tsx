/*
 * A search field that hands its text to the table as the global filter on every change. The input
 * keeps its own text: `defaultValue` only fills it at the start and does not set the table's
 * filter here.
 */
import { IconMagnifier } from "../icons/actions.tsx"
import { SivoInput, type SivoInputProps } from "../input/SivoInput.tsx"
import { SivoInputContainer, SivoInputLeadIcon } from "../input/SivoInputContainer.tsx"
import type { SivoTable } from "./dataTableFeatures.ts"

export interface SivoDataTableGlobalFilterProps<Item extends object> {
  readonly table: SivoTable<Item>
  /** Also its name. */
  readonly placeholder: string
  readonly defaultValue?: string | undefined
  readonly wrapperClassName?: string | undefined
}

/** Shows only rows in which the text stands. */
export function SivoDataTableGlobalFilter<Item extends object>({
  table,
  ...filterProps
}: SivoDataTableGlobalFilterProps<Item>) {
  // The spread comes first, so `type` and `onChange` cannot be replaced by it.
  return (
    <SivoDataTableGlobalFilterBase
      {...filterProps}
      type="text"
      onChange={(event) => table.setGlobalFilter(event.target.value)}
    />
  )
}

interface SivoDataTableGlobalFilterBaseProps extends SivoInputProps {
  readonly wrapperClassName?: string | undefined
}

function SivoDataTableGlobalFilterBase({
  wrapperClassName,
  ...inputProps
}: SivoDataTableGlobalFilterBaseProps) {
  // `wrapperClassName` goes to the container and is kept from the input. The placeholder names the
  // field unless the input's props bring an `aria-label`, as they are spread after it.
  return (
    <SivoInputContainer className={wrapperClassName}>
      <SivoInputLeadIcon icon={IconMagnifier} />
      <SivoInput dir="auto" aria-label={inputProps.placeholder} {...inputProps} />
    </SivoInputContainer>
  )
}
