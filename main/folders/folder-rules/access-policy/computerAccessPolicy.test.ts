/*
 * Checks how the inputs of the service become rights on this computer, and how those rights and
 * the user's preference become the scopes on offer. The cases call the pure functions directly, so
 * no state passes from one to the next.
 */
import { describe, expect, it } from "vitest"
import {
  readComputerAccessPolicy,
  readScopeSettings,
  resolveComputerAccessPolicy
} from "./computerAccessPolicy.ts"
import { narrowReadScope } from "./narrowReadScope.ts"

describe("the rights on this computer", () => {
  // The rights stand as enabled, then autoApproveAllowed. Each is judged by itself: an
  // organization that turns off the first leaves the second true.
  it.each([
    { when: "nobody objects", inputs: { rollout: true }, rights: [true, true] },
    {
      when: "the organization has it off",
      inputs: { rollout: true, organization: { enabled: false } },
      rights: [false, true]
    },
    {
      when: "the workspace wants to be asked each time",
      inputs: { rollout: true, workspace: { autoApproveAllowed: false } },
      rights: [true, false]
    },
    {
      when: "the feature has not reached the user",
      inputs: { rollout: false, organization: { enabled: true, autoApproveAllowed: true } },
      rights: [false, false]
    }
  ])("$when", ({ inputs, rights }) => {
    const { enabled, autoApproveAllowed } = resolveComputerAccessPolicy(inputs)
    expect([enabled, autoApproveAllowed]).toEqual(rights)
    // The same inputs as an undecoded setting must give the same answer, which also shows that the
    // schema accepts them.
    expect(readComputerAccessPolicy(inputs).enabled).toBe(enabled)
  })

  // None of these decodes: "true" is text and no boolean, and the last one lacks rollout. Each
  // then counts as a rollout of false.
  it.each([undefined, null, "yes", { rollout: "true" }, { enabled: true }])(
    "has none by the setting %j",
    (setting) => {
      expect(readComputerAccessPolicy(setting).enabled).toBe(false)
    }
  )
})

it("narrows two scopes whichever comes first", () => {
  expect(narrowReadScope("whole_computer", "authorized_folders")).toBe("authorized_folders")
  expect(narrowReadScope("authorized_folders", "whole_computer")).toBe("authorized_folders")
  expect(narrowReadScope("whole_computer", "whole_computer")).toBe("whole_computer")
})

it("offers scopes only where the assistant may come at all", () => {
  const policy = resolveComputerAccessPolicy({ rollout: true })
  const choices = ["authorized_folders", "home_and_authorized_folders", "whole_computer"]
  // Without a preference the default scope applies. The maximum is the whole computer, so all
  // three scopes can be chosen.
  expect(readScopeSettings(undefined, policy)).toEqual({
    readScope: "home_and_authorized_folders",
    choices
  })
  expect(readScopeSettings({ readScope: "whole_computer" }, policy)?.readScope).toBe(
    "whole_computer"
  )
  expect(readScopeSettings(undefined, { ...policy, enabled: false })).toBeNull()
})
