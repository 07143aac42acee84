/*
 * Offers a menu of ready requests about a document and sends the chosen one as a chat message. The
 * type of the document decides which actions are listed, and the id of each leads to its label and
 * its request in the translations.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconSparkle,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CanvaToolbarMenuItem } from "../../../documents/canvas-frame/index.ts"
import { getQuickActions } from "../../../documents/canvas-records/index.ts"
import { FORM_DEFAULT_VALUES, useChatInput } from "../../composer/index.ts"
import { useTalkHost } from "../../host/index.ts"

/** What the assistant can do with the whole document, at a press. */
export function QuickActions({ canva }: { readonly canva: CanvasRecord }) {
  const t = useTranslations("Chat.canvas.panel")
  const composer = useChatInput()
  const { isGenerating } = useTalkHost()
  // An action with options is replaced by them: one with three options gives three entries and
  // none for itself. An option takes the icon of its action unless it brings its own, as it is
  // spread later.
  const actions = getQuickActions(canva.type).flatMap(({ options, ...action }) =>
    options ? options.map((option) => ({ icon: action.icon, ...option })) : [action]
  )
  const ask = async (id: (typeof actions)[number]["id"]) => {
    // An empty title counts as missing too, which ?? would let through.
    const title = canva.title || t("untitled")
    // Without a mounted composer this is undefined, and the person gets the same message as when
    // the sending is refused.
    const isSent = await composer.current?.submitWithOverride({
      ...nothingElse,
      message: [{ type: "text", content: t(`actions.${id}.request`, { title }) }]
    })
    if (!isSent) toast.error(t("actions.not_sent"))
  }
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={IconSparkle}
          isDisabled={isGenerating || canva.version === 0}
          aria-label={t("actions.name")}
          title={t("actions.name")}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        {actions.map(({ id, icon }) => (
          <CanvaToolbarMenuItem key={id} icon={icon} onSelect={() => void ask(id)}>
            {t(`actions.${id}.label`)}
          </CanvaToolbarMenuItem>
        ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

/**
 * Sent in place of what the composer holds, so that a file or quote attached there does not go out
 * with the request.
 */
const { files, annotations, reviewComments, quote, workflow, recordedEvents } = FORM_DEFAULT_VALUES

/** What is being written in the composer stays there. */
const nothingElse = {
  files,
  annotations,
  reviewComments,
  quote,
  workflow,
  recordedEvents,
  transcriptionsMetadata: null
}
