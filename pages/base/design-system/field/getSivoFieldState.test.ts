/*
 * Checks which flag and which text win when a field is given several at once.
 */
import { expect, it } from "vitest"
import { getSivoFieldState } from "./getSivoFieldState.ts"

const helper = "In °C."

// An error of true hides the success but leaves the helper text, as it has none of its own. An
// empty error counts as none, so the success shows.
it.each([
  { given: {}, state: [false, false, undefined, "helper"] },
  { given: { helper }, state: [false, false, helper, "helper"] },
  { given: { error: true, helper }, state: [true, false, helper, "helper"] },
  {
    given: { error: "Too warm.", success: "Saved.", helper },
    state: [true, false, "Too warm.", "error"]
  },
  { given: { error: true, success: "Saved." }, state: [true, false, undefined, "helper"] },
  { given: { error: "", success: "Saved.", helper }, state: [false, true, "Saved.", "success"] }
])("$given", ({ given, state }) => {
  const { isError, isSuccess, message, messageTone } = getSivoFieldState(given)
  expect([isError, isSuccess, message, messageTone]).toEqual(state)
})
