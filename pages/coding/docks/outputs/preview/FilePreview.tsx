/*
 * Draws a file in one of several ways: a rendered preview or a read-only editor for text, a viewer
 * for bytes, and a card with the file's name for what remains. isShownAsText serves before the
 * content is there, to decide in which form to ask for it. FilePreview then goes by the form that
 * came back, together with what choosePreview finds for the path. Each way gets the same callback
 * for opening the file elsewhere.
 */
import { decodeEscapes, fileLinkName } from "#shared/desktop/links/index.ts"
import type { FileContent } from "#shared/desktop/modules/index.ts"
import { FileCodeEditor } from "../../../../base/code-editor/index.ts"
import {
  IconFile,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useModuleLinkCommands, useOpenUriWith } from "../../../../parts/links/index.ts"
import { choosePreview, TextPartBar } from "../../../../parts/previews/index.ts"

export interface FilePreviewProps {
  readonly url: URL
  readonly content: FileContent
}

/** Other office files have no preview yet. */
export const isShownAsText = (url: URL): boolean =>
  choosePreview(url.pathname)?.reads !== "bytes" &&
  !/\.(?:docx|xlsx|od[stp]|zip)$/i.test(url.pathname)

/** The content of a file, as far as this page can draw it. */
export function FilePreview({ url, content }: FilePreviewProps) {
  const { openUri } = useOpenUriWith(useModuleLinkCommands(), "artifact_card", "toast")
  const openOutside = () => void openUri(url)
  const path = decodeEscapes(url.pathname)
  const preview = choosePreview(path)
  // Text without a text preview, or longer than the preview takes, goes to the editor. With a
  // longestText of 1000, a text of 1000 characters is still rendered and one of 1001 is not.
  if ("text" in content) {
    const { text, shownBytes } = content
    return (
      <div className="flex size-full min-h-0 flex-col">
        <div className="min-h-0 flex-1">
          {preview?.reads === "text" && text.length <= preview.longestText ? (
            <preview.Rendered path={path} text={text} openOutside={openOutside} />
          ) : (
            <FileCodeEditor fileName={path} content={text} label={fileLinkName(url)} isReadOnly />
          )}
        </div>
        <TextPartBar shownBytes={shownBytes} openOutside={openOutside} />
      </div>
    )
  }
  // Both must hold. Bytes for which there is no viewer fall through to the card, where their tag
  // is neither "Missing" nor "TooLarge" and so reads as "no_preview".
  if ("base64" in content && preview?.reads === "bytes") {
    return <preview.View path={path} {...content} openOutside={openOutside} />
  }
  const { _tag: tag } = content
  return <OpenElsewhere name={fileLinkName(url)} reason={tag} onOpen={openOutside} />
}

interface OpenElsewhereProps {
  readonly name: string
  readonly reason: FileContent["_tag"]
  readonly onOpen: () => void
}

function OpenElsewhere({ name, reason, onOpen }: OpenElsewhereProps) {
  const t = useTranslations("Code.session.output")
  // A missing file leaves nothing to open, so its card has no button. The other reasons keep it.
  const isMissing = reason === "Missing"
  return (
    <div className="grid size-full place-items-center overflow-auto p-6">
      <SivoEmptyStateCard
        icon={IconFile}
        title={<bdi className="break-all">{name}</bdi>}
        description={t(isMissing ? "missing" : reason === "TooLarge" ? "too_large" : "no_preview")}
      >
        {!isMissing && (
          <SivoEmptyStateCardAction onClick={onOpen}>
            {t("open_elsewhere")}
          </SivoEmptyStateCardAction>
        )}
      </SivoEmptyStateCard>
    </div>
  )
}
