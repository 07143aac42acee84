/*
 * Types a row of values into the number field of a real module's settings and checks, after each
 * Enter, the shown value and the complaint.
 */
import { expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { notesModule } from "../examples/notes/notesModule.ts"
import { notesRenderer } from "../examples/notes/notesRenderer.tsx"
import { ModuleSettingsSection } from "./ModuleSettingsSection.tsx"
import { oskaModuleSettingsStore } from "./useStoredOskaModuleSettings.ts"

it("shows the number that is set once one was typed, and complains only about what it can't take", async () => {
  // The store lives outside of the mounted component, so what was typed would otherwise stay set
  // after the test.
  onTestFinished(() => oskaModuleSettingsStore.set(notesModule.id, {}))
  await mount(<ModuleSettingsSection renderer={notesRenderer} visible />)
  const lines = page.getByRole("textbox")
  // The order matters, as each step starts from what the last one stored: emptying the field after
  // 13 brings back the default, 12.
  for (const { typed, shown, isRefused = false } of [
    { typed: "99", shown: "99", isRefused: true },
    { typed: "12", shown: "12" },
    { typed: "", shown: "12" },
    { typed: "013", shown: "13" },
    { typed: "", shown: "12" }
  ]) {
    await lines.fill(typed)
    await userEvent.keyboard("{Enter}")
    await expect.element(lines).toHaveValue(shown)
    const complaint = page.getByText("Enter a number in the allowed range.")
    await expect.element(complaint).toHaveLength(isRefused ? 1 : 0)
  }
})
