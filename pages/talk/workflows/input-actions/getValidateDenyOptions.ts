/**
 * Sorts options into the one that accepts and, where there is one, the one that declines.
 */
export const ACCEPT_OPTION_VALUE = "allow"
export const DECLINE_OPTION_VALUE = "deny"

export interface ValidateDenyOptions<Option> {
  readonly validateOption: Option
  readonly declineOption?: Option
}

/** Which options become the buttons that accept and decline. Null when it is not plain which accepts. */
export function getValidateDenyOptions<Option extends { readonly value: unknown }>(
  options: readonly Option[]
): ValidateDenyOptions<Option> | null {
  const [first] = options
  // A lone option accepts whatever its value, so getInputChoice checks for "allow" again.
  if (first && options.length === 1) return { validateOption: first }
  const accepting = options.filter(({ value }) => value === ACCEPT_OPTION_VALUE)
  const [validateOption] = accepting
  if (!validateOption || accepting.length > 1) return null
  // Of two options the other declines, even "no"; among more, only "deny" does.
  const declineOption =
    options.length === 2
      ? options.find((option) => option !== validateOption)
      : options.find(({ value }) => value === DECLINE_OPTION_VALUE)
  return declineOption ? { validateOption, declineOption } : { validateOption }
}
