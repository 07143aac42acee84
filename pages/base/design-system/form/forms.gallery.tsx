/*
 * Shows a whole form in the gallery, with each way of connecting an input. The schema both checks
 * the values and gives them their types, and the `form` handed to the children ties every field to
 * the state that `SivoForm` keeps.
 */
import { z } from "zod"
import { SivoButton } from "../button/SivoButton.tsx"
import { SivoCheckbox } from "../checkbox/SivoCheckbox.tsx"
import { SivoCheckboxContainer, SivoCheckboxLabel } from "../checkbox/SivoCheckboxContainer.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoInput } from "../input/SivoInput.tsx"
import { SivoTextarea } from "../input/SivoTextarea.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoForm } from "./SivoForm.tsx"
import { SivoFormField } from "./SivoFormField.tsx"

/**
 * The default values are chosen to fail: the empty name is shorter than 1, and the limit "80"
 * becomes 80, which is above 12. Saving at once therefore shows both messages.
 */
const room = z.object({
  name: z.string().min(1, "Give the room a name."),
  limit: z.coerce.number<string>().max(12, "Too warm for cheese. Choose 2 to 12 °C."),
  note: z.string(),
  isWatched: z.boolean()
})

/**
 * Text inputs are registered directly. The checkbox needs the function form, since it takes
 * `checked` and `onCheckedChange` in place of `value` and `onChange`. With `onTouched` a field is
 * first checked when it is left, and after that on each change.
 */
function Room() {
  return (
    <SivoForm
      schema={room}
      defaultValues={{ name: "", limit: "80", note: "", isWatched: true }}
      mode="onTouched"
      onSubmit={() => {}}
      className="max-w-90"
    >
      {(form) => (
        <>
          <SivoFormField form={form} name="name" label="Name">
            <SivoInput {...form.register("name")} placeholder="What should we call it?" />
          </SivoFormField>
          <SivoFormField form={form} name="limit" label="Alarm limit" helper="In °C.">
            <SivoInput {...form.register("limit")} type="number" />
          </SivoFormField>
          <SivoFormField form={form} name="note" label="Instructions">
            {({ field }) => <SivoTextarea {...field} rows={3} maxLength={200} />}
          </SivoFormField>
          <SivoFormField form={form} name="isWatched">
            {({ field: { value, onChange, ...field } }) => (
              <SivoCheckboxContainer>
                <SivoCheckbox {...field} checked={value} onCheckedChange={onChange} />
                <SivoCheckboxLabel>Watch it at night</SivoCheckboxLabel>
              </SivoCheckboxContainer>
            )}
          </SivoFormField>
          <SivoFlex gap={2} justifyContent="end">
            <SivoButton type="button" variant="secondary">
              Keep the old one
            </SivoButton>
            <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
              Save room
            </SivoButton>
          </SivoFlex>
        </>
      )}
    </SivoForm>
  )
}

/**
 * The key `Room` is also the name the gallery prints beside the example and looks it up by.
 */
export default { title: "Forms", examples: { Room } } satisfies GallerySection
