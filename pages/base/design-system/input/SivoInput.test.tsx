/*
 * Checks where the focus and the caret go: on mounting with `autoFocus`, and on a press inside a
 * container.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { IconMagnifier } from "../icons/actions.tsx"
import { SivoInput } from "./SivoInput.tsx"
import { SivoInputContainer, SivoInputLeadIcon } from "./SivoInputContainer.tsx"

it("puts the caret behind the text that it begins with", async () => {
  await mount(<SivoInput aria-label="Name" autoFocus defaultValue="Cold" />)
  await userEvent.keyboard(" room")
  await expect.element(page.getByLabelText("Name")).toHaveValue("Cold room")
})

// These kinds of input have no selection, and setting it throws.
it.each(["email", "number"])("takes the focus as an input for %s", async (type) => {
  // `selectionStart` is null for both types, so the handler stops after focusing.
  await mount(<SivoInput aria-label="Value" type={type} autoFocus defaultValue="12" />)
  await expect.element(page.getByLabelText("Value")).toHaveFocus()
})

it("gets the press beside it inside its container", async () => {
  await mount(
    <SivoInputContainer data-testid="container">
      <SivoInputLeadIcon icon={IconMagnifier} />
      <SivoInput aria-label="Search" />
    </SivoInputContainer>
  )
  // Three pixels from the corner is the container's own padding, so the press hits neither the
  // icon nor the input and has to be passed on by the container's handler.
  await userEvent.click(page.getByTestId("container"), { position: { x: 3, y: 3 } })
  await expect.element(page.getByLabelText("Search")).toHaveFocus()
})
