/*
 * Asks for the password of a locked PDF and passes it to the question's answer callback, which
 * goes back to the PDF library. If the library refuses it, a new question arrives with wasWrong
 * set, and the field shows the error.
 */
import { useState } from "react"
import { SivoButton, SivoField, SivoInput } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PreviewMessage } from "../kit/PreviewMessage.tsx"
import type { PasswordQuestion } from "./openPdfDocument.ts"

export interface PdfPasswordProps {
  readonly name: string
  readonly question: PasswordQuestion
}

/** Asks for what opens a locked file. */
export function PdfPassword({ name, question }: PdfPasswordProps) {
  const t = useTranslations("Previews")
  // Kept in this component's state alone, so it is gone once the form unmounts.
  const [password, setPassword] = useState("")
  return (
    <form
      className="absolute inset-0 flex flex-col items-center justify-center gap-3 overflow-auto p-6"
      onSubmit={(event) => {
        // A native submit would load the page anew and lose the preview.
        event.preventDefault()
        // An empty password is not sent, even if the form is submitted without the button.
        if (password !== "") question.answer(password)
      }}
    >
      <PreviewMessage kind="note">{t("password_needed", { name })}</PreviewMessage>
      <SivoField
        label={t("password")}
        error={question.wasWrong ? t("password_wrong") : undefined}
        className="w-full max-w-64"
      >
        <SivoInput
          type="password"
          autoComplete="off"
          autoFocus
          value={password}
          onChange={({ target }) => setPassword(target.value)}
        />
      </SivoField>
      <SivoButton type="submit" isDisabled={password === ""}>
        {t("unlock")}
      </SivoButton>
    </form>
  )
}
