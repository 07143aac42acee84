/*
 * Picks a translation by the rule that was broken. Limits and expected types or formats are passed
 * into the text, rules about options share one text, and unknown rules get a general one. The
 * returned function stays the same until `t` changes.
 */
import { useCallback } from "react"
import type { SchemaIssue } from "#shared/helpers/json-schema/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { ErrorLocalizer } from "./jsonSchemaResolver.ts"

/** What is wrong with a value, and what to do about it, in the user's language. */
export function useErrorLocalizer(): ErrorLocalizer {
  const t = useTranslations("Chat.schema_form.errors")
  return useCallback(
    ({ keyword, expected }: SchemaIssue) => {
      // `NaN` where `expected` is no number; only the rules with a limit use it.
      const limit = Number(expected)
      switch (keyword) {
        case "minLength":
        case "maxLength":
        case "minItems":
        case "maxItems":
        case "minimum":
        case "maximum":
        case "exclusiveMinimum":
        case "exclusiveMaximum":
        case "multipleOf":
          return t(keyword, { limit })
        case "type":
        case "format":
          // A format such as `date-time` is passed as `date_time`.
          return t(keyword, { expected: String(expected).replaceAll("-", "_") })
        case "required":
        case "pattern":
        case "uniqueItems":
          return t(keyword)
        case "enum":
        case "const":
        case "anyOf":
        case "oneOf":
          return t("options")
        case "false":
          return t("unexpected")
        default:
          return t("other")
      }
    },
    [t]
  )
}
