import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { getFieldSpec, type FieldOption } from "../../asking/index.ts"
import {
  ACCEPT_OPTION_VALUE,
  getValidateDenyOptions,
  type ValidateDenyOptions
} from "./getValidateDenyOptions.ts"

/** A property that is answered with a press, and not in the form. */
export interface InputChoice extends ValidateDenyOptions<FieldOption> {
  readonly name: string
}

/** The choice between yes and no that a schema offers, if there is one. */
export function getInputChoice({ properties }: JsonSchema): InputChoice | null {
  if (!isRecord(properties)) return null
  for (const [name, property] of Object.entries(properties)) {
    const spec = isRecord(property) ? getFieldSpec(property) : null
    const options = spec?.type === "choice" ? spec.options : []
    const choice = getValidateDenyOptions(options)
    if (choice?.validateOption.value === ACCEPT_OPTION_VALUE) return { name, ...choice }
  }
  return null
}
