/*
 * Leads somebody through making a new bot, in a dialog or on a page. One flow holds the step, the
 * drafts and the state of the hiring; both surfaces wrap the same steps, which show the cards
 * first and then a form for a template or for an empty start. A finished hiring comes back through
 * a callback, which either goes on to the new bot or, where the frame is no longer in view, only
 * tells the outcome.
 */
import { useLayoutEffect, useRef } from "react"
import {
  cn,
  IconBotPlus,
  IconChatBubble,
  IconPencil,
  PageLayout,
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogTitle,
  SivoFlex,
  toast,
  useIsShown,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChonkTemplateDeck } from "./deck/ChonkTemplateDeck.tsx"
import { TemplateCards } from "./deck/TemplateCards.tsx"
import type { NewChonkOpening } from "./dialog/newChonkOpening.ts"
import { useReturnFromNewChonk } from "./dialog/useReturnFromNewChonk.ts"
import { ChonkForm } from "./form/ChonkForm.tsx"
import { focusChonkFormStart } from "./form/focusChonkFormStart.ts"
import { failureLineOf } from "./hire/newKivetFailure.ts"
import { chonkTemplateById } from "./templates/useChonkTemplates.ts"
import { useNewChonkFlow, type NewChonkFlow } from "./useNewChonkFlow.ts"
import { useNewKivetCopy } from "./useNewKivetCopy.ts"

/**
 * A dialog may stay mounted while it is closed, so it says whether it is open; a page counts as
 * open for as long as it is mounted.
 */
export type NewChonkEntry =
  | { readonly kind: "dialog"; readonly isOpen: boolean; readonly shown: NewChonkOpening }
  | { readonly kind: "page"; readonly onCancel: () => void }

export interface NewChonkFrameProps {
  readonly entry: NewChonkEntry
  /** Of the dialog. */
  readonly onClose?: () => void
  /**
   * Called only where the hiring has succeeded while the frame is still in view.
   */
  readonly onCreated: (botId: string) => void
  /** Somebody would rather tell the chief what they need. */
  readonly onDescribeToOska: () => void
}

/** The way to a new bot, in a dialog or on a page of its own. */
export function NewChonkFrame({ entry, onClose, onCreated, onDescribeToOska }: NewChonkFrameProps) {
  const t = useTranslations("Bots.new_bot")
  const isDrawn = useIsShown()
  const isOpen = entry.kind === "page" || entry.isOpen
  // A null botId means that the hiring failed. In view nothing happens here then, as the steps get
  // flow.failure and show it themselves; out of view a toast tells it. isDrawn is a ref, so it
  // answers for the moment when the hiring ends, not for the one when it began.
  const onHired = useSivoStableCallback((name: string, botId: string | null) => {
    if (!isDrawn.current || !isOpen) {
      // Whoever has gone on meanwhile stays where they are.
      if (botId === null) toast.error(t("not_hired", { name }))
      else toast.success(t("hired", { name }))
    } else if (botId !== null) onCreated(botId)
  })
  const flow = useNewChonkFlow(entry.kind, onHired)
  // Only a dialog has an opener to return to; a page passes null.
  const { onDescribe, onCloseAutoFocus } = useReturnFromNewChonk(
    entry.kind === "dialog" ? entry.shown.opener : null,
    onDescribeToOska
  )
  const steps = <Steps flow={flow} surface={entry.kind} onDescribe={onDescribe} />
  if (entry.kind === "dialog") {
    // The open state belongs to the owner, so the dialog only passes on the wish to close; a call
    // with true is ignored.
    return (
      <SivoDialog open={entry.isOpen} onOpenChange={(isOpen) => !isOpen && onClose?.()}>
        <SivoDialogContent size="lg" onCloseAutoFocus={onCloseAutoFocus}>
          <div className="flex h-full min-h-0 flex-col">
            <header className="flex flex-col gap-1 px-6 pt-5 pb-4">
              <SivoDialogTitle>{t("title")}</SivoDialogTitle>
              <SivoDialogDescription>{t("description")}</SivoDialogDescription>
            </header>
            {steps}
          </div>
        </SivoDialogContent>
      </SivoDialog>
    )
  }
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconBotPlus}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <SivoButton variant="secondary" onClick={entry.onCancel}>
            {t("cancel")}
          </SivoButton>
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-4">{steps}</PageLayout.Content>
    </PageLayout>
  )
}

interface StepsProps {
  readonly flow: NewChonkFlow
  readonly surface: NewChonkEntry["kind"]
  readonly onDescribe: () => void
}

function Steps({ flow, surface, onDescribe }: StepsProps) {
  const { step, drafts, goTo } = flow
  const root = useRef<HTMLDivElement>(null)
  const isFirst = useRef(true)
  // Puts the focus into the form once a step leads there, before the browser paints. The first run
  // only notes that it has happened, so that opening the frame moves no focus. The cards are left
  // out because root is attached only around a form.
  useLayoutEffect(() => {
    if (isFirst.current) isFirst.current = false
    else if (step.kind !== "deck") focusChonkFormStart(root.current!, { preventScroll: true })
  }, [step])
  // What was written before comes within a moment.
  if (!drafts.isLoaded) return null
  // What both forms get alike. What somebody writes isn't among it: each form reads and changes
  // its draft through drafts, which belongs to the flow and so outlasts the form when onBack leads
  // to the cards.
  const shared = {
    presentation: surface,
    isActive: true,
    failure: flow.failure,
    maxKivets: flow.maxKivets,
    isStartingOska: flow.isStartingSlowly,
    chiefName: flow.chiefName,
    onBack: () => goTo({ kind: "deck" })
  }
  if (step.kind === "deck") {
    // In the dialog only the cards scroll: min-h-0 lets their box become smaller than its content,
    // which keeps the footer in sight.
    return surface === "dialog" ? (
      <>
        <div className="min-h-0 grow overflow-y-auto px-6 pt-px pb-5">
          <TemplateCards flow={flow} />
        </div>
        <footer className="border-t border-default px-6 py-3">
          <CardsState flow={flow} />
          <OtherWays flow={flow} onDescribe={onDescribe} />
        </footer>
      </>
    ) : (
      <>
        <ChonkTemplateDeck flow={flow} />
        <OtherWays flow={flow} onDescribe={onDescribe} isCentred />
      </>
    )
  }
  // Null for the empty start, the only other step that gets this far.
  const template =
    step.kind === "template"
      ? flow.templateWithLook(chonkTemplateById(step.templateId, flow.templates))
      : null
  // The keys give each template and the empty start a form of its own, so that no local state
  // passes from one to another. The kind is checked again because TypeScript can't narrow step
  // from template, and step.focus needs that. flow.hiring holds a template's id or "scratch", so
  // only the form whose bot is being hired shows as busy.
  const form =
    template && step.kind === "template" ? (
      <ChonkForm
        key={template.id}
        {...shared}
        mode={{
          kind: "template",
          template,
          draft: drafts.templateDraftFor(template),
          onDraftChange: (draft) => drafts.changeTemplate(template, draft),
          focus: step.focus
        }}
        isHiring={flow.hiring === template.id}
        onHire={() => void flow.hireTemplate(template.id, "step")}
      />
    ) : (
      <ChonkForm
        key="scratch"
        {...shared}
        mode={{ kind: "scratch", draft: drafts.scratch, onDraftChange: drafts.changeScratch }}
        isHiring={flow.hiring === "scratch"}
        onHire={() => void flow.hireFromScratch()}
      />
    )
  return (
    <div
      ref={root}
      className={
        surface === "dialog"
          ? "min-h-0 grow overflow-y-auto px-6 pt-2 pb-5"
          : "mx-auto mt-4 w-full max-w-156 rounded-card-md bg-card ring-1 ring-darker shadow-card"
      }
    >
      {form}
    </div>
  )
}

/** Of a bot that was taken on from its card: a form says it itself. */
function CardsState({ flow }: { readonly flow: NewChonkFlow }) {
  const t = useTranslations("Bots.new_bot")
  const copy = useNewKivetCopy()
  const { failure, maxKivets, chiefName, isStartingSlowly } = flow
  // A slow start of the chief goes before a failure. Without any line the paragraph stays mounted,
  // but empty:hidden takes it and its padding out of the layout.
  const line = isStartingSlowly
    ? t("starting_chief", { chief: chiefName })
    : failureLineOf(failure, maxKivets, chiefName, "hire", copy)
  return (
    <p
      role="status"
      className={cn("pb-2 text-ui-sm empty:hidden", failure ? "text-danger" : "text-muted")}
    >
      {line}
    </p>
  )
}

interface OtherWaysProps {
  readonly flow: NewChonkFlow
  readonly onDescribe: () => void
  readonly isCentred?: boolean
}

/**
 * Writing it oneself is another step of the same flow, while describing it to the chief leaves
 * through onDescribe.
 */
function OtherWays({ flow, onDescribe, isCentred = false }: OtherWaysProps) {
  const t = useTranslations("Bots.new_bot")
  return (
    <SivoFlex
      gap={2}
      wrap="wrap"
      alignItems="center"
      justifyContent={isCentred ? "center" : "start"}
    >
      <span className="text-ui-sm text-muted">{t("other_ways")}</span>
      <SivoButton
        variant="secondary"
        icon={IconPencil}
        onClick={() => flow.goTo({ kind: "scratch" })}
      >
        {t("write_yourself")}
      </SivoButton>
      <SivoButton variant="secondary" icon={IconChatBubble} onClick={onDescribe}>
        {t("describe", { chief: flow.chiefName })}
      </SivoButton>
    </SivoFlex>
  )
}
