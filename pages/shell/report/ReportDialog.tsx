/*
 * Shows the picture of a draft, takes the user's words and submits both with the rest of the
 * draft. The description belongs to the caller and outlives the dialog; whether the picture is
 * attached and whether sending is under way are known only here. A successful submission calls
 * onSent, while a failed one leaves the dialog open with everything in it for another try.
 */
import { useState } from "react"
import type {
  InternalReportSubmission,
  ReportSelection,
  ReportSessionSnapshot
} from "#shared/service/internalReport.ts"
import {
  SivoButton,
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogHeader,
  SivoDialogTitle,
  SivoField,
  SivoTextarea,
  SivoTypographyP,
  toast
} from "../../base/design-system/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import { DEFAULT_INTERNAL_REPORT_MESSAGES } from "./messages.ts"
import type { CaptureResult } from "./screenshot/encodeScreenshot.ts"
import {
  isInternalReportPayloadTooLargeError,
  submitDesktopInternalReport
} from "./submitDesktopInternalReport.ts"

const { dialog: texts, result } = DEFAULT_INTERNAL_REPORT_MESSAGES

/** All of a report but its user's words. */
export interface ReportDraft {
  /**
   * Belongs to the draft and not to an attempt: sending again after a failure uses the same id.
   */
  readonly reportId: string
  readonly selection: ReportSelection
  readonly snapshot: ReportSessionSnapshot
  readonly capture: CaptureResult
}

export interface ReportDialogProps {
  readonly draft: ReportDraft
  readonly clientMetadata: Readonly<Record<string, string>>
  /**
   * Held by the caller exactly as typed; only the submitted copy is trimmed.
   */
  readonly description: string
  readonly onDescribe: (description: string) => void
  readonly onSent: () => void
  readonly onClose: () => void
}

export function ReportDialog({
  draft: { reportId, selection, snapshot, capture },
  clientMetadata,
  description,
  onDescribe,
  onSent,
  onClose
}: ReportDialogProps) {
  // The picture goes along unless somebody unticks it. This starts anew with each mounted dialog.
  const [isAttached, setAttached] = useState(true)
  const [isPending, setPending] = useState(false)
  const send = async (): Promise<void> => {
    setPending(true)
    try {
      // The snapshot is spread first, so the fields named after it would win over fields of the
      // same name in it. What is said about the picture comes last.
      await submitDesktopInternalReport({
        ...snapshot,
        reportId,
        clientMetadata,
        selection,
        description: description.trim(),
        ...describePicture(capture, isAttached)
      })
      toast.success(result.sent)
      onSent()
    } catch (error) {
      // The log gets the error itself and the user a short text. A report that is too large has
      // its own, because unticking the picture can help there, while for other failures the advice
      // is to try again.
      logFailure("A report was not sent", error)
      toast.error(isInternalReportPayloadTooLargeError(error) ? result.tooLarge : result.failed)
    } finally {
      // Runs after success and failure alike, so the button stops loading and can be used for the
      // next attempt.
      setPending(false)
    }
  }
  // Open for as long as it is mounted. A wish to close it, by whatever means the dialog offers,
  // only calls onClose, and the caller then has to stop rendering it.
  return (
    <SivoDialog open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <SivoDialogContent size="md">
        <SivoDialogHeader>
          <SivoDialogTitle>{texts.title}</SivoDialogTitle>
          <SivoDialogDescription>{texts.explanation}</SivoDialogDescription>
        </SivoDialogHeader>
        <SivoField label={texts.description}>
          <SivoTextarea
            autoFocus
            rows={4}
            value={description}
            onChange={({ target }) => onDescribe(target.value)}
          />
        </SivoField>
        {capture.status === "captured" ? (
          <>
            <img
              src={`data:${capture.screenshot.mimeType};base64,${capture.screenshot.dataBase64}`}
              alt={texts.picture}
              className="max-h-64 self-center rounded-card-md ring-1 ring-default"
            />
            <SivoCheckboxContainer>
              <SivoCheckbox
                checked={isAttached}
                onCheckedChange={(checked) => setAttached(checked === true)}
              />
              <SivoCheckboxLabel>{texts.attach}</SivoCheckboxLabel>
            </SivoCheckboxContainer>
          </>
        ) : (
          <SivoTypographyP size="sm" variant="muted">
            {capture.reason === "failed" ? texts.pictureFailed : texts.pictureTooLarge}
          </SivoTypographyP>
        )}
        <SivoDialogFooter>
          <SivoButton variant="secondary" onClick={onClose}>
            {texts.cancel}
          </SivoButton>
          <SivoButton isLoading={isPending} onClick={() => void send()}>
            {texts.send}
          </SivoButton>
        </SivoDialogFooter>
      </SivoDialogContent>
    </SivoDialog>
  )
}

/**
 * Gives either the picture or the reason for its absence, never both. A captured picture that was
 * unticked becomes { screenshotOmission: "removed" }, so the receiver can tell a choice from a
 * failure.
 */
function describePicture(
  capture: CaptureResult,
  isAttached: boolean
): Pick<InternalReportSubmission, "screenshot" | "screenshotOmission" | "screenshotFailure"> {
  if (capture.status === "captured")
    return isAttached ? { screenshot: capture.screenshot } : { screenshotOmission: "removed" }
  // Only a failed capture has details to add. Another reason is passed on as it stands.
  return capture.reason === "failed"
    ? { screenshotOmission: "failed", screenshotFailure: capture.failure }
    : { screenshotOmission: capture.reason }
}
