/*
 * Shows the draft that outlived its document in a read-only editor, under a warning with two ways
 * out. One makes the document anew from this text and then reloads it, the other forgets the draft
 * that the session keeps for this path.
 */
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { forgetBotDraft, toFileNameParts } from "../../../bots/documents/index.ts"
import { LateMarkdownEditor } from "../../../editors/markdown-editor/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useMakeAnew } from "./useMakeAnew.ts"

interface LeftTextProps {
  readonly path: string
  /**
   * OpenDocumentView passes the kept draft and shows this view only while that isn't null, so an
   * emptied draft still counts as text here.
   */
  readonly text: string
  readonly reload: () => void
}

/** What somebody has typed into a document that isn't there any more. */
export function LeftText({ path, text, reload }: LeftTextProps) {
  const t = useTranslations("Bots.open_document")
  const { session } = useAuthenticatedSession()
  // Reloading waits for the promise of this function, since reading before the document exists
  // again would only find it missing.
  const makeAnew = useMakeAnew(path)
  return (
    <div className="flex size-full flex-col bg-default">
      <SivoAlert status="warning" title={t("deleted_meanwhile")} className="m-2">
        <SivoAlert.PrimaryAction onClick={() => void makeAnew(text).then(reload)}>
          {t("make_anew")}
        </SivoAlert.PrimaryAction>
        <SivoAlert.SecondaryAction onClick={() => forgetBotDraft(session, path)}>
          {t("discard")}
        </SivoAlert.SecondaryAction>
      </SivoAlert>
      <LateMarkdownEditor
        label={toFileNameParts(path).fileName}
        content={text}
        isReadOnly
        onMarkdownChange={() => {}}
      />
    </div>
  )
}
