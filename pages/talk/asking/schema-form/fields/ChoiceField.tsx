/*
 * Draws a select whose entry is the place of the chosen option as text, or "" for no choice.
 * toValue later looks the value up by that place, so the options must keep their order between
 * choosing and sending. The item for no choice has a value of its own, which is turned into ""
 * before it reaches the form; it can't clash with an option, as those are numbered.
 */
import { Controller, useFormContext } from "react-hook-form"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { ChoiceSpec } from "./FieldSpec.ts"

/** The list has no entry without a value. */
const NOTHING = "none"

export interface ChoiceFieldProps {
  readonly spec: ChoiceSpec
  readonly formKey: string
  /**
   * Adds the item that clears the field. Without it a choice can be changed here, but not taken
   * back.
   */
  readonly isOptional: boolean
  readonly autoFocus?: boolean | undefined
  readonly placeholder?: string | undefined
  /**
   * Reaches the trigger with the remaining props.
   */
  readonly "aria-describedby": string | undefined
}

/** One of several options, or none where that will do. */
export function ChoiceField({
  spec,
  formKey,
  isOptional,
  autoFocus,
  placeholder,
  ...props
}: ChoiceFieldProps) {
  const t = useTranslations("Chat.schema_form")
  const { control } = useFormContext()
  return (
    <Controller
      control={control}
      name={formKey}
      render={({ field: { value, onChange, onBlur, ref } }) => (
        <SivoSelect
          value={value as string}
          onValueChange={(place) => onChange(place === NOTHING ? "" : place)}
        >
          <SivoSelectTrigger
            {...props}
            ref={ref}
            onBlur={onBlur}
            // The form asks for it where nobody writes.
            autoFocus={autoFocus}
            placeholder={placeholder ?? t("choose")}
            className="w-full"
          />
          <SivoSelectContent>
            {isOptional && <SivoSelectItem value={NOTHING}>{t("nothing")}</SivoSelectItem>}
            {spec.options.map(({ label, value }, place) => (
              <SivoSelectItem key={JSON.stringify(value)} value={String(place)}>
                <bdi>{label}</bdi>
              </SivoSelectItem>
            ))}
          </SivoSelectContent>
        </SivoSelect>
      )}
    />
  )
}
