/*
 * Opens the prompts three times over one registry, to see that the stored records outlive a mount
 * and belong to one identity.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { createSidebarPromptsRegistry } from "./createSidebarPromptsRegistry.ts"
import { SidebarPrompts } from "./SidebarPrompts.tsx"

/**
 * Has the shape that `lazy` expects of a module; a click on the button dismisses the prompt.
 */
const load = (name: string) => async () => ({
  default: ({ onDismiss }: { onDismiss: () => void }) => <button onClick={onDismiss}>{name}</button>
})

it("offers the first thing that applies, and not again what was dismissed", async () => {
  const isOld = vi.fn(() => false)
  const registry = createSidebarPromptsRegistry<{ plan: string }>("test", [
    { id: "old", isEligible: isOld, load: load("old") },
    { id: "first", isEligible: ({ plan }) => plan === "team", load: load("first") },
    { id: "second", isEligible: () => true, load: load("second") }
  ])
  const open = (storageIdentity = "nora") =>
    mount(
      <SidebarPrompts
        registry={registry}
        eligibilityContext={{ plan: "team" }}
        storageIdentity={storageIdentity}
      />
    )
  const closeFirst = await open()
  await page.getByText("first").click()
  // "second" applies as well, but does not take the freed place until the next opening.
  await expect.element(page.getByRole("button")).not.toBeInTheDocument()
  closeFirst()

  const closeSecond = await open()
  await expect.element(page.getByRole("button")).toHaveTextContent("second")
  // The first refusal was recorded moments ago, so the second opening passes "old" over without
  // asking.
  expect(isOld).toHaveBeenCalledTimes(1)
  closeSecond()

  // Another identity has records of its own, so what nora dismissed is offered again.
  await open("idris")
  await expect.element(page.getByRole("button")).toHaveTextContent("first")
})
