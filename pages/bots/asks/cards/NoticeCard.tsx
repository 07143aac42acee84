/*
 * Shows a text that a bot sends without needing a reply: its beginning as the title, the rest as
 * quotable Markdown. The main button goes through press to onDismiss, and a second one opens the
 * document, if there is one.
 */
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { IconFile, SivoButton } from "../../../base/design-system/index.ts"
import { CommandButton, QuestionContextMarkdown } from "../../../talk/asking/index.ts"
import { plain } from "../words/browserSteps.ts"
import { titleText } from "../words/itemText.ts"
import { splitNoticeText } from "../words/splitTexts.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import type { CardProps } from "./AskCard.tsx"
import { KeyCard } from "./KeyCard.tsx"
import { Quotable } from "./Quotable.tsx"

/** Something that a bot tells. */
export function NoticeCard({ ask, press, stateOf }: CardProps<"notice">) {
  const t = useAskTexts()
  const { item, onDismiss, onOpenDocument } = ask
  // A title with a link or web address in it makes the body repeat the whole text. For "See
  // [plan](notes)" the "](" matches, and the link can be followed in the body.
  const { title, body: rest } = splitNoticeText(item.text)
  // A title leads nowhere.
  const body = /\]\(|https?:/.test(title) ? item.text : rest
  // The whole path goes to onOpenDocument, while the button names only its last part:
  // "reports/may.md" reads "may.md".
  const { document } = item
  return (
    <KeyCard title={<bdi>{titleText(title)}</bdi>}>
      {body && (
        <Quotable>
          <QuestionContextMarkdown content={body} className="max-h-none text-default" />
        </Quotable>
      )}
      <div className="mt-0.5 flex flex-wrap gap-2">
        <CommandButton
          command={boundedCommands.approve}
          {...stateOf("main")}
          onClick={() => press(onDismiss, "main")}
        >
          {t("notice.done")}
        </CommandButton>
        {document && onOpenDocument && (
          <SivoButton variant="secondary" onClick={() => onOpenDocument(document)}>
            <IconFile size={16} aria-hidden />
            {t("notice.open_document", { name: plain(document.split("/").at(-1)!) })}
          </SivoButton>
        )}
      </div>
    </KeyCard>
  )
}
