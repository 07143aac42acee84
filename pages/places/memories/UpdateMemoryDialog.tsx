/*
 * Shows a dialog with a single text field, whose words are checked by a schema and then sent to
 * the service. Whether a memory was passed in decides the title, the first text, the button's
 * label and the call that saves. The dialog closes itself only after the service has accepted.
 */
import { useMemo } from "react"
import { z } from "zod"
import { MINIMUM_MEMORY_LENGTH } from "#shared/records/memories/limits.ts"
import type { Memory } from "#shared/service/memories.ts"
import {
  SivoButton,
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoForm,
  SivoFormField,
  SivoTextarea,
  useSivoForm
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { addMemory, updateMemory } from "./memoryChanges.ts"

export interface UpdateMemoryDialogProps {
  /** Null for a new one. */
  readonly memory: Memory | null
  /**
   * The dialog counts as open for as long as it is mounted, so the caller has to stop rendering it
   * here.
   */
  readonly onClose: () => void
}

/** Adds a memory, or corrects one. */
export function UpdateMemoryDialog({ memory, onClose }: UpdateMemoryDialogProps) {
  const t = useTranslations("Memories.dialog")
  // The text is trimmed before it is measured, so blanks alone don't pass, and save gets the
  // trimmed words. The schema depends on t because it carries the translated message.
  const schema = useMemo(
    () => z.object({ content: z.string().trim().min(MINIMUM_MEMORY_LENGTH, t("empty")) }),
    [t]
  )
  const form = useSivoForm({ schema, defaultValues: { content: memory?.content ?? "" } })

  const save = async ({ content }: z.infer<typeof schema>): Promise<void> => {
    try {
      await (memory ? updateMemory({ id: memory.id, content }) : addMemory(content))
    } catch {
      // The dialog stays open with the typed words in it, so the user can try again. Without the
      // return it would close as if they had been saved.
      form.setError("root", { message: t("failed") })
      return
    }
    onClose()
  }

  // Since open is fixed, Escape or the cancel button only reports the wish to close; a report of
  // false is what calls onClose.
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>{t(memory ? "edit_title" : "add_title")}</SivoDialogTitle>
        <SivoForm form={form} onSubmit={save}>
          <SivoFormField form={form} name="content" label={t("content")}>
            <SivoTextarea
              dir="auto"
              rows={4}
              placeholder={t("placeholder")}
              {...form.register("content")}
            />
          </SivoFormField>
          <SivoDialogFooter>
            <SivoDialogClose asChild>
              <SivoButton variant="secondary">{t("cancel")}</SivoButton>
            </SivoDialogClose>
            <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
              {t(memory ? "save" : "add")}
            </SivoButton>
          </SivoDialogFooter>
        </SivoForm>
      </SivoDialogContent>
    </SivoDialog>
  )
}
