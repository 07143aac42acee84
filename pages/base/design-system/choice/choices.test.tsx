/*
 * Checks in a real browser how checkboxes, radios and switches work with the texts beside them:
 * naming, describing, pressing, and the error for a text outside its container. Roles and
 * accessible names find the controls, so a broken link between a text and its control fails the
 * tests too.
 */
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { SivoCheckbox } from "../checkbox/SivoCheckbox.tsx"
import {
  SivoCheckboxContainer,
  SivoCheckboxDescription,
  SivoCheckboxLabel
} from "../checkbox/SivoCheckboxContainer.tsx"
import { mount } from "../gallery/mount.tsx"
import { SivoRadio, SivoRadioGroup } from "../radio/SivoRadio.tsx"
import {
  SivoRadioContainer,
  SivoRadioDescription,
  SivoRadioLabel
} from "../radio/SivoRadioContainer.tsx"
import { SivoSwitchLabel } from "../switch/SivoSwitchContainer.tsx"

it("is named by its label, described by its description, and pressed by both", async () => {
  await mount(
    <SivoCheckboxContainer>
      <SivoCheckbox />
      <SivoCheckboxLabel>Read my folders</SivoCheckboxLabel>
      <SivoCheckboxDescription>Never all at once.</SivoCheckboxDescription>
    </SivoCheckboxContainer>
  )
  // An exact name matters: the description stands in the same container and must not become part
  // of the name.
  const checkbox = page.getByRole("checkbox", { name: "Read my folders", exact: true })
  await expect.element(checkbox).toHaveAccessibleDescription("Never all at once.")
  await userEvent.click(page.getByText("Read my folders"))
  await expect.element(checkbox).toBeChecked()
  // The second press, on the description, has to undo the first one, so both texts are shown to
  // reach the checkbox.
  await userEvent.click(page.getByText("Never all at once."))
  await expect.element(checkbox).not.toBeChecked()
})

it.each([{ place: "alone" }, { place: "in a form" }])(
  "tells of a press on a radio's container once, $place",
  async ({ place }) => {
    // The calls are counted because a press on a label makes the browser send a further click to
    // its control, and that click bubbles up through the container again.
    const onClick = vi.fn()
    const Around = place === "alone" ? "div" : "form"
    await mount(
      <Around>
        <SivoRadioGroup aria-label="Share">
          <SivoRadioContainer position="right" onClick={onClick}>
            <SivoRadio value="team" />
            <SivoRadioLabel>My team</SivoRadioLabel>
          </SivoRadioContainer>
        </SivoRadioGroup>
      </Around>
    )
    await userEvent.click(page.getByText("My team"))
    await expect.element(page.getByRole("radio")).toBeChecked()
    expect(onClick).toHaveBeenCalledOnce()
    await userEvent.click(page.getByRole("radio"))
    // The count runs on from the press on the text: one call before, one more for the radio
    // itself.
    expect(onClick).toHaveBeenCalledTimes(2)
  }
)

it.each([
  [SivoCheckboxLabel, "SivoCheckboxLabel must be used within a CheckboxContainer"],
  [SivoRadioDescription, "RadioDescription must be used within a RadioContainer"],
  [SivoSwitchLabel, "SwitchLabel must be used within a SwitchContainer"]
])("has no place for its texts outside: %s", async (Part, message) => {
  await expect(mount(<Part>Text</Part>)).rejects.toThrow(message)
})
