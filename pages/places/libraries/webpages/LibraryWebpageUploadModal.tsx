/*
 * Shows a dialog with rows of web addresses and sends the waiting ones to a library, each as a
 * document of its own. The rows live in one form field: useWatch renders them, while handlers read
 * the latest ones through getRows and change a row by its id. Submitting and trying again both
 * lead to uploadAllIdleUrls, which gets the library's id, sends the waiting rows side by side and
 * has upload write each state back. As a row's id is replaced when an address that was tried is
 * edited, a separate key keeps its input mounted.
 */
import { useState } from "react"
import { useFormState, useWatch } from "react-hook-form"
import {
  IconArrowRotateClockwise,
  IconPlus,
  IconXmark,
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoInput,
  toast,
  useIsShown,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { uploadDocument } from "../upload/uploadDocument.ts"
import { canTryAgain, hasFailed, UploadState } from "../upload/UploadState.ts"
import { UploadStateText } from "../upload/UploadStateText.tsx"
import { normalizeWebpageUrl } from "./normalizeWebpageUrl.ts"

interface UrlRow {
  /** As typed. */
  readonly url: string
  /**
   * Decides what the row offers: the input is read-only during and after a successful upload, and
   * the button to remove it is gone while it uploads.
   */
  readonly state: UploadState
  /** The document's, so another address has another one. */
  readonly id: string
  /** Stays as long as the row does. */
  readonly key: string
}

/**
 * Counts rows of the list, whether they are empty, waiting or done.
 */
const MAX_URLS_PARALLEL_UPLOAD = 20

/**
 * The two ids are independent: editing may replace id, while key has to outlive that, or the input
 * would lose its focus in the middle of typing.
 */
const createRow = (): UrlRow => ({
  url: "",
  state: UploadState.IDLE,
  id: crypto.randomUUID(),
  key: crypto.randomUUID()
})

export interface LibraryWebpageUploadModalProps {
  readonly getOrCreateLibraryId: () => Promise<string>
  /**
   * Called when the dialog is dismissed or "done" is pressed. Nothing here stops the rows that are
   * under way; their failures then come as toasts.
   */
  readonly onClose: () => void
}

/** Adds pages of the web, each as a document. */
export function LibraryWebpageUploadModal({
  getOrCreateLibraryId,
  onClose
}: LibraryWebpageUploadModalProps) {
  const t = useTranslations("Libraries.dialog")
  const tUpload = useTranslations("Libraries.libraryUpload")
  const isShown = useIsShown()
  // The initializer runs for the first render, so the first row keeps its ids through later ones.
  const [first] = useState(createRow)
  const form = useSivoForm<{ urls: readonly UrlRow[] }>({ defaultValues: { urls: [first] } })
  const rows = useWatch({ control: form.control, name: "urls" })
  const { errors } = useFormState({ control: form.control, name: "urls" })
  const [isUploading, setIsUploading] = useState(false)

  const getRows = (): readonly UrlRow[] => form.getValues("urls")
  // Maps over the latest rows rather than the rendered ones, so uploads that report at nearly the
  // same time don't overwrite each other's states. An id that is no longer listed changes nothing.
  const change = (id: string, fields: Partial<UrlRow>): void =>
    form.setValue(
      "urls",
      getRows().map((row) => (row.id === id ? withFields(row, fields) : row))
    )
  const addEmptyUrl = (): void => {
    // Checked before the row is added: with 19 rows a 20th is appended, with 20 the error is set
    // instead.
    if (getRows().length >= MAX_URLS_PARALLEL_UPLOAD) {
      const message = t("tooManyUrls", { maxUrls: MAX_URLS_PARALLEL_UPLOAD })
      form.setError("urls", { type: "refused", message })
      return
    }
    form.setValue("urls", [...getRows(), createRow()])
  }
  const upload = async (libraryId: string, { id, url: typed }: UrlRow): Promise<void> => {
    // Normalized just for sending, so the input still shows what was typed. A word such as
    // "intranet" has no dot in its host, gives null and ends as INVALID without a request.
    const url = normalizeWebpageUrl(typed)
    const onState = (state: UploadState): void => {
      change(id, { state })
      // An open dialog shows the failure at the row; a closed one needs the toast.
      if (isShown.current || !hasFailed(state)) return
      // INVALID has a text of its own for addresses. The other states are themselves the keys of
      // their texts.
      const reason = tUpload(state === UploadState.INVALID ? "invalid_url" : state)
      toast.error(tUpload("failed_notice", { name: typed.trim(), reason }))
    }
    if (url === null) onState(UploadState.INVALID)
    else await uploadDocument({ kind: "url", libraryId, id, url, onState })
  }
  const uploadAllIdleUrls = async (): Promise<void> => {
    // One batch at a time: the flag is lowered when each row of the batch has settled, or when the
    // library couldn't be had.
    if (isUploading) return
    setIsUploading(true)
    try {
      // Awaited before the rows are read, so an address that is typed or edited in the meantime
      // goes along as it is then.
      const libraryId = await getOrCreateLibraryId()
      // A row that rejects neither stops the others nor reaches the catch below, which is there
      // for a library that couldn't be had.
      await Promise.allSettled(
        getRows()
          .filter(isWaiting)
          .map((row) => upload(libraryId, row))
      )
    } catch {
      // Takes the same rows that would have been sent, those that were rate limited included.
      // Empty rows stay as they are.
      for (const { id } of getRows().filter(isWaiting)) {
        change(id, { state: UploadState.INTERNAL_ERROR })
      }
    } finally {
      setIsUploading(false)
    }
  }
  // Taken from the watched rows, so the submit button follows the typing. A row of blanks doesn't
  // count.
  const hasWaiting = rows.some(isWaiting)
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent>
        <SivoDialogTitle>{t("webpages_title")}</SivoDialogTitle>
        <SivoDialogDescription>{t("webpages_description")}</SivoDialogDescription>
        <form
          className="grid grid-cols-1 gap-3"
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and load the page anew.
            event.preventDefault()
            void uploadAllIdleUrls()
          }}
        >
          <ul className="-mx-1 grid max-h-100 gap-2 overflow-y-auto px-1 py-1">
            {rows.map(({ id, key, url, state }, index) => (
              <li key={key} className="grid gap-1">
                <div className="flex items-center gap-2">
                  <SivoInput
                    type="text"
                    inputMode="url"
                    dir="ltr"
                    autoFocus={url === ""}
                    maxLength={2000}
                    aria-label={t("url", { number: index + 1 })}
                    placeholder={t("url_placeholder")}
                    value={url}
                    readOnly={state === UploadState.UPLOADING || state === UploadState.SUCCESS}
                    // Another address is another try. The last one may have arrived without an answer.
                    onChange={({ target }) =>
                      change(id, {
                        url: target.value,
                        state: UploadState.IDLE,
                        ...(state !== UploadState.IDLE && { id: crypto.randomUUID() })
                      })
                    }
                    className="min-w-0 flex-1"
                  />
                  {state === UploadState.SUCCESS && <UploadStateText state={state} isWebpage />}
                  {canTryAgain(state) && (
                    <SivoButton
                      type="button"
                      variant="ghost"
                      mode="icon-only"
                      icon={IconArrowRotateClockwise}
                      aria-label={t("try_again")}
                      isDisabled={isUploading}
                      onClick={() => {
                        // The form holds the new state at once, so the batch started next finds
                        // this row waiting. It takes other waiting rows along, too.
                        change(id, { state: UploadState.IDLE })
                        void uploadAllIdleUrls()
                      }}
                    />
                  )}
                  {state !== UploadState.UPLOADING && rows.length > 1 && (
                    <SivoButton
                      type="button"
                      variant="ghost"
                      mode="icon-only"
                      icon={IconXmark}
                      aria-label={t("remove_url", { number: index + 1 })}
                      onClick={() => {
                        // One row less may make room below the limit, so the message about too
                        // many addresses would no longer hold.
                        form.clearErrors("urls")
                        form.setValue(
                          "urls",
                          getRows().filter((row) => row.id !== id)
                        )
                      }}
                    />
                  )}
                </div>
                {(state === UploadState.UPLOADING || hasFailed(state)) && (
                  <div role={hasFailed(state) ? "alert" : undefined}>
                    <UploadStateText state={state} isWebpage />
                  </div>
                )}
              </li>
            ))}
          </ul>
          <div>
            <SivoButton type="button" variant="ghost" icon={IconPlus} onClick={addEmptyUrl}>
              {t("add_url")}
            </SivoButton>
          </div>
          {errors.urls?.message && (
            <p role="alert" className="text-ui-xs text-danger">
              {errors.urls.message}
            </p>
          )}
          <SivoDialogFooter>
            <SivoButton type="button" variant="secondary" onClick={onClose}>
              {t("done")}
            </SivoButton>
            <SivoButton type="submit" isLoading={isUploading} isDisabled={!hasWaiting}>
              {t("upload_urls")}
            </SivoButton>
          </SivoDialogFooter>
        </form>
      </SivoDialogContent>
    </SivoDialog>
  )
}

/** What the next batch takes along. */
const isWaiting = ({ url, state }: UrlRow): boolean =>
  url.trim() !== "" && (state === UploadState.IDLE || state === UploadState.RATE_LIMITED)

/**
 * Callers pass url, state or id but not key, which is how the row keeps its place in the list.
 */
const withFields = (row: UrlRow, fields: Partial<UrlRow>): UrlRow => ({ ...row, ...fields })
