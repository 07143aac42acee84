/*
 * Drives real forms in a browser through both ways of using `SivoForm`: with a schema, where the
 * form keeps its own state, and with a form from `useSivoForm`. The first test goes from a refused
 * submit to an accepted one, the second watches how submits behave in a nested form and while one
 * is pending, and the last checks that a hint needs a field.
 */
import { createPortal } from "react-dom"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { z } from "zod"
import { SivoButton } from "../button/SivoButton.tsx"
import { mount } from "../gallery/mount.tsx"
import { SivoInput } from "../input/SivoInput.tsx"
import { SivoRadio, SivoRadioGroup } from "../radio/SivoRadio.tsx"
import { SivoRadioContainer, SivoRadioLabel } from "../radio/SivoRadioContainer.tsx"
import { SivoForm } from "./SivoForm.tsx"
import { SivoFormField, SivoFormHint } from "./SivoFormField.tsx"
import { useSivoForm } from "./useSivoForm.ts"

/**
 * The input and output types differ: `limit` is a string in the form and a number once checked.
 * `door` gets no default value below, so it starts undefined and fails with its own message.
 */
const room = z.object({
  name: z.string().min(1, "Give the room a name."),
  limit: z.coerce.number<string>(),
  door: z.enum(["shut", "open"], "Choose one.")
})

it("ties what is wrong to its field without moving anything, and hands on valid values", async () => {
  const onSubmit = vi.fn()
  await mount(
    <SivoForm
      schema={room}
      defaultValues={{ name: "", limit: "12" }}
      onSubmit={(values) => {
        // Passes on the values alone. The form library also hands over the event, which would
        // otherwise appear in the recorded calls.
        onSubmit(values)
        // Never settles, so the form stays busy long enough for `aria-busy` to be seen.
        return new Promise(() => {})
      }}
    >
      {(form) => (
        <>
          <SivoFormField form={form} name="name" label="Name">
            <SivoInput {...form.register("name")} />
          </SivoFormField>
          <SivoFormField form={form} name="limit" label="Limit" helper="In °C.">
            {({ field }) => <SivoInput {...field} type="number" />}
          </SivoFormField>
          <SivoFormField form={form} name="door" label="Door">
            {({ field: { value, onChange, ...field } }) => (
              <SivoRadioGroup {...field} value={value ?? ""} onValueChange={onChange}>
                <SivoRadioContainer>
                  <SivoRadio value="shut" />
                  <SivoRadioLabel>Shut</SivoRadioLabel>
                </SivoRadioContainer>
              </SivoRadioGroup>
            )}
          </SivoFormField>
          <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
            Save
          </SivoButton>
        </>
      )}
    </SivoForm>
  )
  const save = page.getByRole("button", { name: "Save" })
  const name = page.getByRole("textbox", { name: "Name" })
  const door = page.getByRole("radiogroup", { name: "Door" })
  // Taken before any message shows, to prove later that the button has not moved by even a
  // fraction of a pixel.
  const topBefore = save.element().getBoundingClientRect().top
  await userEvent.click(save)

  await expect.element(name).toHaveAccessibleDescription("Give the room a name.")
  await expect.element(name).toBeInvalid()
  // The first wrong field takes the focus, and the typing further down relies on it: nothing
  // clicks into the name again.
  await expect.element(name).toHaveFocus()
  await expect.element(door).toHaveAccessibleDescription("Choose one.")
  await expect.element(page.getByLabelText("Limit")).toHaveAccessibleDescription("In °C.")
  expect(save.element().getBoundingClientRect().top).toBe(topBefore)
  expect(onSubmit).not.toHaveBeenCalled()

  await userEvent.keyboard("Ripening")
  await userEvent.click(page.getByText("Shut"))
  await userEvent.click(save)
  await expect.element(save).toHaveAttribute("aria-busy")
  // One call with one argument, in which the schema has turned the limit "12" into 12.
  expect(onSubmit.mock.calls).toEqual([[{ name: "Ripening", limit: 12, door: "shut" }]])
})

it("keeps its submit from the form that opened it, and sends nothing twice", async () => {
  const submitted: string[] = []
  // Settles the promise of the latest submit. Until it is called, the form counts as submitting.
  let finish: (() => void) | undefined
  const onSubmit = () => {
    submitted.push("inner")
    return new Promise<void>((resolve) => (finish = resolve))
  }
  // In the page the inner form stands in the body, outside of the outer one. React still passes
  // events up through the components, so without `stopPropagation` "outer" would be recorded too.
  await mount(
    <form onSubmit={() => submitted.push("outer")}>
      {createPortal(<NameForm onSubmit={onSubmit} />, document.body)}
    </form>
  )
  await userEvent.click(page.getByLabelText("Name"))
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => submitted).toEqual(["inner"])
  // Comes while the first submit is pending and adds nothing. Only the Enter after `finish` counts
  // again.
  await userEvent.keyboard("{Enter}")
  finish?.()
  await expect.poll(() => submitted).toEqual(["inner"])
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => submitted).toEqual(["inner", "inner"])
})

function NameForm({ onSubmit }: { readonly onSubmit: () => Promise<void> }) {
  const form = useSivoForm({ defaultValues: { name: "" } })
  return (
    <SivoForm form={form} onSubmit={onSubmit}>
      <SivoInput {...form.register("name")} aria-label="Name" />
    </SivoForm>
  )
}

it("has no place for a hint outside a field", async () => {
  // The hint throws while it renders, which makes `mount` reject.
  await expect(mount(<SivoFormHint>In °C.</SivoFormHint>)).rejects.toThrow(
    "SivoFormHint must be used within a FormField"
  )
})
