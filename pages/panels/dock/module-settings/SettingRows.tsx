/*
 * Draws a row with a fitting control for each setting field, and goes down into groups by drawing
 * their fields the same way. Nothing is stored here: values and errors come in from above, and
 * edits leave through `onSave` or `onInvalid` with the full path of the field. Switches and
 * selects save at once, whereas text and numbers are kept as a draft until Enter or until the
 * field loses focus.
 */
import { Fragment, useId, type ReactNode } from "react"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import {
  SivoInput,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSetting,
  SivoSwitch,
  useSivoResetState
} from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../modules/ModuleRenderer.ts"
import type { SettingControl, SettingField } from "./settingFields.ts"

/**
 * "number" comes from the field itself, before anything is saved; "value" is for a value that the
 * settings as a whole could not take.
 */
export type SettingError = "number" | "value"

export interface SettingRowsProps {
  readonly sectionId: string
  readonly fields: readonly SettingField[]
  /** The group that the fields stand in, from the outside. */
  readonly path: readonly string[]
  /** What is set now, by field. */
  readonly values: Readonly<Record<string, unknown>>
  /** What people mostly choose for a text, by the field's path. */
  readonly suggestions: Readonly<Record<string, readonly string[]>>
  /** What could not be taken, by the field's path. */
  readonly errors: Readonly<Record<string, SettingError>>
  readonly t: ModuleTranslator
  readonly errorText: (error: SettingError) => string
  readonly onSave: (path: readonly string[], value: unknown) => void
  readonly onInvalid: (path: readonly string[], error: SettingError) => void
  /** What follows a field, by its key. */
  readonly afterField?: Readonly<Record<string, ReactNode>>
}

/**
 * Stands in for absent extras and absent group values, so that lookups by key need no check of
 * their own.
 */
const nothing = {}

/**
 * `afterField` is taken out of `rows` and so does not reach the fields inside of groups; it goes
 * by the bare key, which could occur in several of them.
 */
export function SettingRows({ fields, afterField = nothing, ...rows }: SettingRowsProps) {
  return fields.map((field) => (
    <Fragment key={field.key}>
      <SettingFieldRow {...rows} field={field} />
      {afterField[field.key]}
    </Fragment>
  ))
}

/** By this name the field's suggestions and errors are known. */
export function pathKey(path: readonly string[]): string {
  return path.join(".")
}

/**
 * Errors and suggestions are passed down whole, because a group needs those of all fields below
 * it.
 */
type SettingFieldRowProps = Omit<SettingRowsProps, "fields" | "afterField"> & {
  readonly field: SettingField
}

function SettingFieldRow({ field, ...rows }: SettingFieldRowProps) {
  const { sectionId, path: above, values, errors, t, errorText } = rows
  const { key, control } = field
  // `["look"]` and "lines" make `["look", "lines"]`, known as "look.lines" in the errors, the
  // suggestions and the element's id.
  const path = [...above, key]
  const value = values[key]
  const error = errors[pathKey(path)]
  if (!control) return null
  if (control.type === "group") {
    // A group that has no record as its value still shows its fields, each without a value.
    const group = isRecord(value) ? value : nothing
    // The group has no row of its own; only the longer path tells its fields from those outside.
    return <SettingRows {...rows} fields={control.fields} path={path} values={group} />
  }
  const description = field.description === null ? null : t(field.description)
  return (
    <div id={`${sectionId}.${pathKey(path)}`}>
      <SivoSetting.Row
        title={field.title === null ? key : t(field.title)}
        description={
          error ? (
            <>
              {description}
              <span className="block text-danger">{errorText(error)}</span>
            </>
          ) : (
            description
          )
        }
      >
        <Control
          control={control}
          value={value}
          isRefused={error !== undefined}
          suggestions={rows.suggestions[pathKey(path)] ?? []}
          t={t}
          onSave={(next) => rows.onSave(path, next)}
          onInvalid={(error) => rows.onInvalid(path, error)}
        />
      </SivoSetting.Row>
    </div>
  )
}

interface ControlProps {
  readonly control: Exclude<SettingControl, { readonly type: "group" }>
  readonly value: unknown
  /** What stands in the field could not be taken. */
  readonly isRefused: boolean
  readonly suggestions: readonly string[]
  readonly t: ModuleTranslator
  readonly onSave: (value: unknown) => void
  readonly onInvalid: (error: SettingError) => void
}

function Control(props: ControlProps) {
  const { control, value, t, onSave } = props
  if (control.type === "switch") {
    // A value that is missing or no boolean shows as off.
    return <SivoSwitch checked={value === true} onCheckedChange={onSave} />
  }
  if (control.type === "select") {
    return (
      <SivoSelect value={typeof value === "string" ? value : ""} onValueChange={onSave}>
        <SivoSelectTrigger className="w-54 max-sm:w-40" />
        <SivoSelectContent>
          {control.options.map(({ value, title }) => (
            <SivoSelectItem key={value} value={value}>
              {title === null ? value : t(title)}
            </SivoSelectItem>
          ))}
        </SivoSelectContent>
      </SivoSelect>
    )
  }
  // Groups were handled by the row, switches and selects above, so only text and number are left.
  return <TextControl {...props} control={control} />
}

type TextControlProps = ControlProps & {
  readonly control: Extract<SettingControl, { readonly type: "text" | "number" }>
}

/** Counts once the user is done with the field. */
function TextControl(props: TextControlProps) {
  const { control, value, isRefused, suggestions, onSave, onInvalid } = props
  // Several text fields can stand on one page, and each input has to find its own list.
  const listId = useId()
  const saved = typeof value === "string" || typeof value === "number" ? String(value) : ""
  // The draft gives way as soon as the stored value changes, also when that happened elsewhere.
  const [text, setText] = useSivoResetState(saved, [saved])
  const commit = (): void => {
    // Enter followed by leaving the field commits twice, and the second time ends here. After a
    // refusal the old text has to go through, though, because saving it is what clears the error.
    if (text === saved && !isRefused) return
    if (control.type === "text") onSave(text)
    else if (text.trim() === "") {
      // An empty field asks for the default, which may be what is set already.
      setText(saved)
      onSave(undefined)
    } else if (isNumberFor(control, Number(text))) {
      // "013" becomes "13" here. If 13 was set already, `saved` stays the same and would not reset
      // the draft.
      setText(String(Number(text)))
      onSave(Number(text))
    } else onInvalid("number")
  }
  return (
    <>
      <SivoInput
        className={control.type === "number" ? "w-20 text-end" : "w-54 max-sm:w-40"}
        inputMode={control.type === "number" ? "decimal" : "text"}
        dir="auto"
        value={text}
        list={suggestions.length > 0 ? listId : undefined}
        onChange={(event) => setText(event.target.value)}
        onBlur={commit}
        onKeyDown={(event) => {
          // While text is being composed with an input method, Enter accepts the composition and
          // must not save a half-written value.
          if (event.key === "Enter" && !event.nativeEvent.isComposing) commit()
        }}
      />
      {suggestions.length > 0 && (
        <datalist id={listId}>
          {suggestions.map((suggestion) => (
            <option key={suggestion} value={suggestion} />
          ))}
        </datalist>
      )}
    </>
  )
}

/**
 * Both limits are allowed themselves. They can be infinite, so the finite check is needed to
 * refuse "1e999", which reads as Infinity; "abc" gives NaN and fails too. With whole numbers from
 * 1 to 9, 9 passes and 2.5 does not.
 */
function isNumberFor(
  { isWhole, min, max }: Extract<SettingControl, { readonly type: "number" }>,
  value: number
): boolean {
  return (
    Number.isFinite(value) && value >= min && value <= max && (!isWhole || Number.isInteger(value))
  )
}
