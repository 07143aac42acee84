/*
 * Tests useDesktopSwitch in a real switch, with a read and a write that the test controls. One
 * test covers a refused change, the other a change made outside the app.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster, SivoSwitch } from "../../../base/design-system/index.ts"
import { useDesktopSwitch } from "./useDesktopSwitch.ts"

function Switch({ read, write }: { read: () => Promise<boolean>; write: () => Promise<void> }) {
  const { isOn, change } = useDesktopSwitch(read, write)
  return (
    <>
      <SivoSwitch
        aria-label="It"
        checked={isOn ?? false}
        disabled={isOn === null}
        onCheckedChange={change}
      />
      <SivoInternalToaster />
    </>
  )
}

const theSwitch = page.getByRole("switch", { name: "It" })

it("goes back when the system refuses a change, and says so", async () => {
  // Held open, so that the test can see the switch on before the refusal comes.
  const refusal = Promise.withResolvers<void>()
  await mount(<Switch read={async () => false} write={() => refusal.promise} />)
  // The switch is disabled while isOn is null, so this waits for the first answer.
  await expect.element(theSwitch).toBeEnabled()
  await userEvent.click(theSwitch)
  await expect.element(theSwitch).toBeChecked()
  refusal.reject(new Error("refused"))
  await expect.element(theSwitch).not.toBeChecked()
  await expect.element(page.getByText(/^Your system did not take/)).toBeVisible()
})

it("follows what the user changes in the system's own settings", async () => {
  let isOn = true
  await mount(<Switch read={async () => isOn} write={async () => {}} />)
  await expect.element(theSwitch).toBeChecked()
  isOn = false
  // The hook reads again on focus. Without this event it would not learn of the new value.
  window.dispatchEvent(new Event("focus"))
  await expect.element(theSwitch).not.toBeChecked()
})
