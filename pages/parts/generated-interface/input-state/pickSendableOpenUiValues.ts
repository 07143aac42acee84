/*
 * Reduces a record of entered values to those whose name and value both pass the shared schemas,
 * up to a fixed number.
 */
import {
  OpenUiStateValueSchema,
  OpenUiVariableNameSchema,
  type OpenUiValues
} from "#shared/records/generated-ui/OpenUiState.ts"

const MAX_OPEN_UI_STATE_VALUES_PER_BLOCK = 50

/** What of the values a message may carry. */
export function pickSendableOpenUiValues(values: Readonly<Record<string, unknown>>): OpenUiValues {
  const sendable = Object.entries(values).flatMap(([name, value]) => {
    if (!OpenUiVariableNameSchema.safeParse(name).success) return []
    const checked = OpenUiStateValueSchema.safeParse(value)
    return checked.success ? [[name, checked.data] as const] : []
  })
  // Cut after the checks, so that refused entries take up none of the places.
  return Object.fromEntries(sendable.slice(0, MAX_OPEN_UI_STATE_VALUES_PER_BLOCK))
}
