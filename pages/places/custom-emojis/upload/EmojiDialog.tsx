/*
 * Shows one form for two jobs, chosen by whether an emoji is passed in. With one, only description
 * and tags can be edited, and saving goes through the page's update. Without one, a picture and a
 * shortcode are asked for too: the picked file is checked first, may suggest a shortcode, and is
 * sent on submit. The file and its problem live in component state beside the form, so the schema
 * doesn't cover them and saving has to check for a file itself. The dialog closes only after
 * success or when the user dismisses it.
 */
import { useMemo, useState } from "react"
import { z } from "zod"
import {
  customEmojiShortcodeSchema,
  maxCustomEmojiDescriptionLength
} from "#shared/records/custom-emoji/limits.ts"
import type { CustomEmojiItem } from "#shared/service/customEmoji.ts"
import {
  SivoButton,
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoForm,
  SivoFormField,
  SivoInput,
  toast,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CustomEmoji } from "../../../parts/markdown/index.ts"
import { extractProcedureErrorDetails } from "../../../service/query/index.ts"
import { useEmojisPage } from "../EmojisPageContext.ts"
import { createEmoji } from "./createEmoji.ts"
import { deriveShortcodeFromFilename } from "./deriveShortcodeFromFilename.ts"
import { findFileProblem, type FileProblem } from "./findFileProblem.ts"
import { PictureField } from "./PictureField.tsx"

export interface EmojiDialogProps {
  /** Null for a new one. */
  readonly emoji: CustomEmojiItem | null
  /**
   * The dialog is drawn open as long as it is mounted, so the parent has to take it away when this
   * is called.
   */
  readonly onClose: () => void
}

/** Adds an emoji, or changes what is said about one. */
export function EmojiDialog({ emoji, onClose }: EmojiDialogProps) {
  const t = useTranslations("CustomEmojis")
  const { update } = useEmojisPage()
  // Depends on the translator because the shortcode message is fixed when the schema is built. The
  // shared shortcode schema is only asked yes or no, so its own messages never reach the form.
  const schema = useMemo(
    () =>
      z.object({
        shortcode: z
          .string()
          .refine(
            (shortcode) => customEmojiShortcodeSchema.safeParse(shortcode).success,
            t("validation_shortcode")
          ),
        description: z.string().max(maxCustomEmojiDescriptionLength),
        tags: z.string()
      }),
    [t]
  )
  const form = useSivoForm({
    schema,
    defaultValues: {
      shortcode: emoji?.shortcode ?? "",
      description: emoji?.description ?? "",
      tags: emoji?.tags.join(", ") ?? ""
    }
  })
  const [file, setFile] = useState<File | null>(null)
  const [problem, setProblem] = useState<FileProblem | null>(null)
  // A refused file only sets the problem: the file picked before it and the shortcode stay as they
  // were. An accepted one clears the problem.
  const takeFile = (chosen: File): void => {
    const problem = findFileProblem(chosen)
    setProblem(problem)
    if (problem) return
    setFile(chosen)
    // Only a blank shortcode is filled in, so a name that was typed, or derived from an earlier
    // picture, survives a change of file. The derived name may be empty, and then the schema stops
    // the submit.
    if (!form.getValues("shortcode").trim()) {
      form.setValue("shortcode", deriveShortcodeFromFilename(chosen.name), { shouldDirty: true })
    }
  }

  const save = async (values: z.infer<typeof schema>): Promise<void> => {
    const { shortcode } = values
    // A description of nothing but spaces becomes null, not an empty string. The schema has
    // measured its length before this trim.
    const details = { description: values.description.trim() || null, tags: toTags(values.tags) }
    if (emoji) {
      // When editing there is no shortcode field, so the value is still the default taken from the
      // emoji and tells update which one to change. If update doesn't report success, the dialog
      // stays open with the edits.
      if (await update({ shortcode, ...details })) onClose()
      return
    }
    // Reached only for a new emoji. The form can be valid without a picture, so this is what keeps
    // createEmoji from running without a file.
    if (!file) {
      setProblem("validation_file_required")
      return
    }
    try {
      await createEmoji(file, { shortcode, ...details })
    } catch (error) {
      // A taken shortcode is shown at its field, where it can be changed; any other failure
      // belongs to the form as a whole.
      const isTaken = extractProcedureErrorDetails(error)?.code === "CONFLICT"
      if (isTaken) form.setError("shortcode", { message: t("validation_shortcode_taken") })
      else form.setError("root", { message: t("validation_failed") })
      // Leaves before the toast and the close, so the picture and the text are still there for
      // another try.
      return
    }
    toast.success(t("toast_added", { shortcode }))
    onClose()
  }

  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>
          {emoji ? t("dialog.edit_title", { shortcode: emoji.shortcode }) : t("dialog.add_title")}
        </SivoDialogTitle>
        <SivoForm form={form} onSubmit={save}>
          {emoji ? (
            <CustomEmoji shortcode={emoji.shortcode} value="" size={48} />
          ) : (
            <>
              <PictureField file={file} problem={problem} onFile={takeFile} />
              <SivoFormField
                form={form}
                name="shortcode"
                label={t("dialog.shortcode")}
                helper={t("dialog.shortcode_hint")}
              >
                <SivoInput autoComplete="off" spellCheck={false} {...form.register("shortcode")} />
              </SivoFormField>
            </>
          )}
          <SivoFormField form={form} name="description" label={t("dialog.description")}>
            <SivoInput
              dir="auto"
              maxLength={maxCustomEmojiDescriptionLength}
              {...form.register("description")}
            />
          </SivoFormField>
          <SivoFormField
            form={form}
            name="tags"
            label={t("dialog.tags")}
            helper={t("dialog.tags_hint")}
          >
            <SivoInput dir="auto" {...form.register("tags")} />
          </SivoFormField>
          <SivoDialogFooter>
            <SivoDialogClose asChild>
              <SivoButton variant="secondary">{t("dialog.cancel")}</SivoButton>
            </SivoDialogClose>
            <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
              {t(emoji ? "dialog.save" : "dialog.add")}
            </SivoButton>
          </SivoDialogFooter>
        </SivoForm>
      </SivoDialogContent>
    </SivoDialog>
  )
}

/**
 * Splits at the Latin and the Arabic comma, trims, drops empty parts and keeps the first of any
 * duplicates. "cat, dog،cat," gives "cat" and "dog". Case counts: "Cat" and "cat" are two tags.
 */
const toTags = (text: string): string[] => [
  ...new Set(
    text
      .split(/[,،]/)
      .map((tag) => tag.trim())
      .filter(Boolean)
  )
]
