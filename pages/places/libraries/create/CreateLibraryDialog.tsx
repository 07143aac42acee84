/*
 * Shows a dialog that makes a library either when the form is submitted or as soon as the upload
 * zone needs an id for a file. Both ways run through one creation step, whose id and promise live
 * in a ref, so they end at the same library. After creation the typed texts are compared with
 * those last sent, and only a difference leads to an update. Submitting moves on to the library's
 * page, while closing merely saves texts for a library that files have already made.
 */
import { useRef } from "react"
import { useFormState, useWatch } from "react-hook-form"
import {
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoForm,
  SivoFormField,
  SivoInput,
  SivoTextarea,
  toast,
  useIsShown,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { apiWithoutReact } from "../../../service/query/index.ts"
import { getLibraryPath } from "../libraryPaths.ts"
import { refreshLibrary } from "../reads.ts"
import { LibraryDocumentUploadZone } from "../upload/LibraryDocumentUploadZone.tsx"
import type { FilesForm } from "../upload/useFileUploads.ts"
import { useLibraryCreate } from "./useLibraryCreate.ts"

/**
 * Holds what the form holds and also what was last sent, so the two can be compared field by
 * field.
 */
interface Texts {
  readonly name: string
  readonly description: string
}

/** Makes a library. With the first file it is there already, and gets its name in the end. */
export function CreateLibraryDialog({ onClose }: { readonly onClose: () => void }) {
  const t = useTranslations("Libraries.create")
  const { push } = useAppNavigationActions()
  const form = useSivoForm<Texts>({ defaultValues: { name: "", description: "" } })
  const files = useSivoForm<FilesForm>({ defaultValues: { files: [] } })
  // Files live in a form of their own, so they take no part in the validation or submission of the
  // texts.
  const hasFiles = useWatch({ control: files.control, name: "files" }).length > 0
  const { isSubmitting } = useFormState({ control: form.control })
  const { mutateAsync } = useLibraryCreate()
  // Read after awaiting, when the dialog may have been closed in the meantime.
  const isShown = useIsShown()
  /** One library, however often it is asked for: with the same id it isn't made twice. */
  const creation = useRef<{ readonly id: string; sent: Promise<Texts> | null } | null>(null)

  // Callers that come while a request is running share its promise, and their own texts are not
  // sent here. The promise yields the texts that were sent, not the service's answer, which is
  // what lets saveTexts find out whether an update is still due.
  const create = async (texts: Texts): Promise<string> => {
    // The id is kept when a request fails, so a second try asks for the same library.
    creation.current ??= { id: crypto.randomUUID(), sent: null }
    const current = creation.current
    current.sent ??= mutateAsync({ id: current.id, ...texts }).then(() => texts)
    try {
      await current.sent
    } catch (error) {
      // The next one who asks tries again.
      current.sent = null
      // Passed on so that the upload or the submission that asked also fails.
      throw error
    }
    return current.id
  }
  const readTexts = (): Texts => {
    const { name, description } = form.getValues()
    return { name: name.trim(), description: description.trim() }
  }
  // An upload can't wait for a name, so an empty one becomes the translated "untitled" text. If
  // "Recipes" is typed later and confirmed, saveTexts sees the difference and renames the library.
  const getOrCreateLibraryId = (): Promise<string> => {
    const { name, description } = readTexts()
    return create({ name: name || t("untitled"), description })
  }
  /** What was written since the first file made the library. */
  const saveTexts = async (texts: Texts): Promise<void> => {
    // Without a library yet, this makes one with these very texts, so the comparison below finds
    // them equal and no update follows.
    const id = await create(texts)
    const sent = await creation.current!.sent!
    if (texts.name === sent.name && texts.description === sent.description) return
    await apiWithoutReact.library.updateLibrary.mutate({ id, ...texts })
    // Set only after the update has succeeded. If it fails, the older texts stay on record and the
    // next attempt sends the update again.
    creation.current!.sent = Promise.resolve(texts)
    void refreshLibrary(id)
  }
  const submit = async (): Promise<void> => {
    try {
      await saveTexts(readTexts())
    } catch {
      // An error in the form can't be seen once the dialog is closed, so it is then told by a
      // toast.
      if (isShown.current) form.setError("root", { type: "failed", message: t("failed") })
      else toast.error(t("failed"))
      return
    }
    // Whoever has closed it meanwhile is somewhere else.
    if (!isShown.current) return
    onClose()
    push(getLibraryPath(creation.current!.id))
  }
  const close = (): void => {
    // Texts are saved on closing only if a creation has been sent, the name isn't blank and no
    // submission is running, since that one saves them itself. The dialog doesn't wait for the
    // result.
    const texts = readTexts()
    // Files may have made the library before it had a name.
    if (creation.current?.sent && texts.name !== "" && !isSubmitting) {
      saveTexts(texts).catch(() => toast.error(t("texts_failed")))
    }
    onClose()
  }
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || close()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>{t("title")}</SivoDialogTitle>
        <SivoForm form={form} onSubmit={submit} className="grid-cols-1">
          <SivoFormField form={form} name="name" label={t("name")}>
            <SivoInput
              {...form.register("name", {
                // Trimmed as in readTexts, so a name of spaces alone doesn't pass.
                validate: (name) => name.trim() !== "" || t("name_missing")
              })}
              autoFocus
              dir="auto"
              maxLength={200}
              placeholder={t("name_placeholder")}
            />
          </SivoFormField>
          <SivoFormField form={form} name="description" label={t("description")}>
            <SivoTextarea
              {...form.register("description")}
              dir="auto"
              rows={2}
              maxLength={2000}
              placeholder={t("description_placeholder")}
            />
          </SivoFormField>
          <LibraryDocumentUploadZone form={files} getOrCreateLibraryId={getOrCreateLibraryId} />
          <SivoDialogFooter>
            <SivoButton type="button" variant="secondary" onClick={close}>
              {/* What files have made stays. */}
              {t(hasFiles ? "close" : "cancel")}
            </SivoButton>
            <SivoButton type="submit" isLoading={isSubmitting}>
              {t("confirm")}
            </SivoButton>
          </SivoDialogFooter>
        </SivoForm>
      </SivoDialogContent>
    </SivoDialog>
  )
}
