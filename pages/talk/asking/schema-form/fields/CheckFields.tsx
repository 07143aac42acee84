/*
 * Draws the fields that are ticked: a single checkbox whose entry is a boolean, and a group of
 * checkboxes whose entry is a list of option places as text. Both read and write their entry
 * through the surrounding form under formKey and keep no state of their own, so they need a form
 * provider above them.
 */
import { useId } from "react"
import { Controller, useFormContext } from "react-hook-form"
import {
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxDescription,
  SivoCheckboxLabel
} from "../../../../base/design-system/index.ts"
import type { FieldOption } from "./FieldSpec.ts"

export interface CheckFieldProps {
  readonly formKey: string
  readonly label: string
  readonly errorId: string | undefined
}

/** Yes or no. */
export function CheckField({
  formKey,
  label,
  description,
  errorId
}: CheckFieldProps & { readonly description?: string | undefined }) {
  const { control } = useFormContext()
  return (
    <Controller
      control={control}
      name={formKey}
      render={({ field: { value, onChange, ref } }) => (
        <SivoCheckboxContainer>
          <SivoCheckbox
            ref={ref}
            aria-describedby={errorId}
            checked={value === true}
            onCheckedChange={onChange}
          />
          <SivoCheckboxLabel>{label}</SivoCheckboxLabel>
          {description && <SivoCheckboxDescription>{description}</SivoCheckboxDescription>}
        </SivoCheckboxContainer>
      )}
    />
  )
}

/** As many of the options as fit. */
export function ChoicesField({
  options,
  formKey,
  label: groupLabel,
  errorId
}: CheckFieldProps & { readonly options: readonly FieldOption[] }) {
  const { control } = useFormContext()
  const id = useId()
  return (
    <Controller
      control={control}
      name={formKey}
      render={({ field: { value, onChange, ref } }) => {
        // Must be a list already, since filter would throw on undefined. toEntry sees to that: it
        // gives an empty list for a value that is no array.
        const chosen = value as readonly string[]
        return (
          <div role="group" aria-label={groupLabel} className="grid grid-cols-1 gap-0.5">
            {options.map(({ label }, index) => {
              const place = String(index)
              // Taking the place out first means it can't be held twice. With "0" and "2" chosen,
              // ticking the middle option gives 0, 2, 1 and sorts to 0, 1, 2; unticking the first
              // leaves "2".
              const others = chosen.filter((one) => one !== place)
              return (
                <SivoCheckboxContainer key={`${id}${place}`}>
                  <SivoCheckbox
                    ref={index === 0 ? ref : undefined}
                    aria-describedby={errorId}
                    checked={chosen.includes(place)}
                    onCheckedChange={(isChosen) =>
                      onChange(isChosen === true ? [...others, place].toSorted(byPlace) : others)
                    }
                  />
                  <SivoCheckboxLabel>{label}</SivoCheckboxLabel>
                </SivoCheckboxContainer>
              )
            })}
          </div>
        )
      }}
    />
  )
}

/**
 * Compares as numbers, because as text "10" would come before "2".
 */
const byPlace = (one: string, other: string): number => Number(one) - Number(other)
