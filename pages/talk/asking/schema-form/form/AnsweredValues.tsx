/*
 * Lists an answer to read, each value under its title. The value is flattened to the same keys as
 * the strategy's mapping; fields of the form come first with their spec, and other keys follow
 * with a title made from their path. What is null or absent is dropped, and useSayValue puts the
 * rest into words according to its spec.
 */
import { isRecord } from "#shared/helpers/json-schema/index.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"
import type { FieldOption, FieldSpec } from "../fields/FieldSpec.ts"
import { segmentMatchesJsonPaths } from "../hidden-fields/segmentMatchesJsonPaths.ts"
import { PATH_JOINER } from "../strategy/createFlattenedSchema.ts"
import { flattenValue } from "../strategy/flattenValue.ts"
import type { FileWithMetadata } from "../strategy/isFileWithMetadataField.ts"
import type { DynamicFormStrategy } from "../strategy/resolveFormStrategy.ts"
import { getFormContent, toTitle } from "./formFields.ts"

export interface AnsweredValuesProps {
  readonly strategy: DynamicFormStrategy
  readonly value: unknown
  readonly hiddenFields: readonly string[]
}

/** What somebody has filled in, to read. */
export function AnsweredValues({ strategy, value, hiddenFields }: AnsweredValuesProps) {
  const t = useTranslations("Chat.schema_form")
  const say = useSayValue()
  const keys = new Set(Object.keys(strategy.mapping))
  // An answer that is no record counts as an empty one.
  const values = new Map(Object.entries(flattenValue(isRecord(value) ? value : {}, [], keys)))
  const { fields } = getFormContent(strategy, value, hiddenFields)
  // A condition in the schema can ask for more than it names as fields.
  const others = [...values.keys()].flatMap((flatKey) => {
    const path = flatKey.split(PATH_JOINER)
    // Keys of the mapping are left to the form's own fields, so they don't appear twice; hidden
    // ones must not appear here either.
    if (keys.has(flatKey) || segmentMatchesJsonPaths(path, hiddenFields)) return []
    // The path stands in for a group: each of its names is made a title, and they are joined with
    // ": ".
    return { flatKey, title: path.map(toTitle).join(": "), group: "", spec: unknownSpec }
  })
  const answered = [...fields, ...others].filter(
    ({ flatKey }) => (values.get(flatKey) ?? null) !== null
  )
  if (answered.length === 0) {
    // If there are values but none to show, for example because all are hidden, nothing is drawn,
    // as it would be wrong to say that nothing was entered.
    return values.size === 0 && <p className="text-ui-sm text-muted">{t("nothing_entered")}</p>
  }
  return (
    <dl className="grid grid-cols-1 gap-2.5 text-ui-sm wrap-anywhere select-text">
      {answered.map(({ flatKey, title, group, spec }) => (
        <div key={flatKey} className="grid grid-cols-1 gap-0.5">
          <dt className="text-muted">
            <bdi>{group ? `${group}: ${title}` : title}</bdi>
          </dt>
          <dd dir="auto" className="[text-align:-webkit-match-parent] whitespace-pre-wrap">
            {say(spec, values.get(flatKey))}
          </dd>
        </div>
      ))}
    </dl>
  )
}

/**
 * Has no case of its own in useSayValue, so such values are worded by their JavaScript type.
 */
const unknownSpec: FieldSpec = { type: "unsupported" }

/**
 * Takes the translations and the formatter once, as hooks can't be called for each value in a
 * loop.
 */
function useSayValue(): (spec: FieldSpec, value: unknown) => string {
  const t = useTranslations("Chat.schema_form")
  const format = useFormatter()
  const sayDate = (text: string, hasTime: boolean): string => {
    // A day alone is the same everywhere; it would begin in Greenwich.
    const date = new Date(hasTime ? text : `${text}T00:00`)
    // Text that is no date is shown as it came, where formatting it would throw.
    if (Number.isNaN(date.getTime())) return text
    return format.dateTime(date, { dateStyle: "long", ...(hasTime && { timeStyle: "short" }) })
  }
  return (spec, value) => {
    if (spec.type === "boolean") return value === true ? t("yes") : t("no")
    if (spec.type === "choice") return sayOption(spec.options, value)
    if (spec.type === "file") return (value as FileWithMetadata).metadata.name
    if (spec.type === "choices" && Array.isArray(value)) {
      return value.map((one) => sayOption(spec.options, one)).join("\n")
    }
    if (spec.type === "list" && Array.isArray(value)) return value.map(String).join("\n")
    // The same number of dots for every password, so not even its length shows.
    if (spec.type === "text" && spec.format === "password") return "••••••"
    if (spec.type === "date") return sayDate(String(value), spec.level !== "date")
    if (typeof value === "number") return format.number(value)
    // Objects and lists without a fitting spec appear as indented JSON; the list above keeps their
    // line breaks.
    return typeof value === "string" ? value : JSON.stringify(value, null, 2)
  }
}

function sayOption(options: readonly FieldOption[], value: unknown): string {
  // Compared as JSON, since two equal objects are not identical. A value that is no longer among
  // the options is shown as that JSON, so a text has quotes around it.
  const json = JSON.stringify(value)
  return options.find((option) => JSON.stringify(option.value) === json)?.label ?? json
}
