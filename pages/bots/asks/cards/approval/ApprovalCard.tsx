/*
 * Shows what a bot wants to do and takes the decision on it. approvalDetailsOf gives the facts,
 * offeredDecisions the choices that may be offered, and primaryChoiceOf the one that leads. The
 * buttons all end in decide, which passes answer the choice and a button key; stateOf is asked
 * with such keys for what each button shows.
 */
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import type { ApprovalChoice } from "#shared/records/bots/InboxItem.ts"
import { SivoButton } from "../../../../base/design-system/index.ts"
import {
  CommandButton,
  ConfirmationCard,
  ReadOnButton,
  RefusalReason,
  useReadToEnd
} from "../../../../talk/asking/index.ts"
import {
  accessRequestLine,
  alwaysAllowCall,
  alwaysLetMeaning,
  approvalDecisions,
  approvalTaskTitle,
  approvalVerbs,
  primaryChoiceOf,
  settingsCardWords,
  type ApprovalDecision
} from "../../words/approvals.ts"
import { approvalComputerOf, browserGrantSiteOf, type Approval } from "../../words/browserSteps.ts"
import { useAskTexts, type AskTexts } from "../../words/useAskTexts.ts"
import type { CardProps } from "../AskCard.tsx"
import { approvalDetailsOf } from "./approvalDetails.ts"
import { ApprovalDetailsList } from "./ApprovalDetailsList.tsx"

/** Asks before a bot does something: exactly what, and what each answer would mean from then on. */
export function ApprovalCard({
  ask,
  draft,
  change,
  isBusy,
  stateOf,
  answer
}: CardProps<"approval">) {
  const t = useAskTexts()
  const { item, botName, computerCount } = ask
  const { endMark, isRead, readOn } = useReadToEnd(item.inboxItemId)
  // When isWhole is false an alert is shown and no button that allows anything is drawn. Refusing,
  // with or without a reason, stays possible.
  const details = approvalDetailsOf(item, t)
  const verbs = approvalVerbs(item, botName, t)
  const decisions = offeredDecisions(item, { botName, computerCount }, t)
  // Gets the decisions that are left after filtering, so a choice that was taken out isn't among
  // its candidates.
  const primary = primaryChoiceOf(item.suggested, decisions)
  // Plain allow and deny are worded for this very ask; other choices bring their own label.
  const labelOf = ({ choice, label }: ApprovalDecision): string =>
    choice === "allow" || choice === "deny" ? verbs[choice] : label
  // Only a refusal carries words: " not now " is sent as "not now", and a draft of nothing but
  // spaces as null. The primary choice is keyed "main", the others by their own name.
  const decide = (choice: ApprovalChoice): void =>
    answer(
      { choice, text: choice === "deny" ? draft.words.trim() || null : null },
      choice === primary ? "main" : choice
    )
  // Deny has its own button and is taken out first. The sort then moves the primary choice to the
  // front and leaves the rest in order: with always_allow as primary, allow, always_allow, deny
  // becomes always_allow, allow. If only deny was offered, main is undefined and its button is
  // left out.
  const [main, ...others] = decisions
    .filter(({ choice }) => choice !== "deny")
    .toSorted((one, other) => Number(other.choice === primary) - Number(one.choice === primary))
  const hardStop = approvalComputerOf(item)?.hardStop
  // Entries may be null, undefined or false; only strings pass the filter, and they are joined in
  // this order. A hard stop brings its own note, which takes the place of the one from the verbs.
  const notes = [
    accessRequestLine(item, botName, t),
    settingsCardWords(item, botName, t)?.note,
    hardStop && t(`browser.hard_stops.${hardStop}`),
    item.source === "code_local" && details.isWhole && t("card.local_note"),
    hardStop ? null : verbs.note
  ].filter((note) => typeof note === "string")
  return (
    <ConfirmationCard
      title={<bdi>{approvalTaskTitle(item, botName, t)}</bdi>}
      note={readOn && !isBusy && <ReadOnButton onReadOn={readOn} />}
    >
      <ApprovalDetailsList {...details} reason={item.reason} endMark={endMark} />
      {notes.length > 0 && <p className="text-muted">{notes.join(" ")}</p>}
      {!details.isWhole && (
        <p role="alert" className="text-danger">
          {t("card.no_place")}
        </p>
      )}
      {others.map(
        (decision) =>
          decision.meaning !== null && (
            <p
              key={decision.choice}
              id={`${item.inboxItemId} ${decision.choice}`}
              className="text-muted"
            >
              <b className="font-medium text-default">{labelOf(decision)}:</b> {decision.meaning}
            </p>
          )
      )}
      <div className="mt-0.5 flex flex-wrap items-center gap-2">
        {main && details.isWhole && (
          <ApprovalPrimaryButton
            choice={main.choice}
            label={labelOf(main)}
            isRead={isRead}
            {...stateOf("main")}
            onClick={() => decide(main.choice)}
          />
        )}
        {details.isWhole &&
          others.map((decision) => (
            <SivoButton
              key={decision.choice}
              variant="secondary"
              {...stateOf(decision.choice)}
              onClick={() => decide(decision.choice)}
            >
              {labelOf(decision)}
            </SivoButton>
          ))}
        <CommandButton
          command={boundedCommands.decline}
          variant="ghost"
          {...stateOf("deny")}
          onClick={() => decide("deny")}
        >
          {verbs.deny}
        </CommandButton>
        <RefusalReason
          label={t("card.why_not")}
          value={draft.words}
          isBusy={isBusy}
          onChange={(words) => change({ words })}
          onRefuse={() => decide("deny")}
        />
      </div>
    </ConfirmationCard>
  )
}

interface Asker {
  readonly botName: string
  readonly computerCount: number
}

/** What can't be said in words, or must be asked each time, is never allowed once for all. */
function offeredDecisions(
  approval: Approval,
  { botName, computerCount }: Asker,
  t: AskTexts
): readonly ApprovalDecision[] {
  const computer = approvalComputerOf(approval)
  // In these cases an empty list replaces the choices that came with the ask, so nothing lasting
  // is passed on from it.
  const asksEachTime = approval.source === "code_local" || computer?.hardStop != null
  const decisions = approvalDecisions(
    asksEachTime ? [] : approval.choices,
    {
      grantSite: browserGrantSiteOf(approval),
      hardStop: computer?.hardStop ?? null,
      call: alwaysAllowCall(approval, computerCount, t),
      kivetName: botName,
      alwaysMeaning: alwaysLetMeaning(approval, botName, t)
    },
    t
  )
  // Allowing for good is offered only if its meaning can be told. Other choices may have a null
  // meaning; the card then just leaves out the line that explains them.
  return decisions.filter(({ choice, meaning }) => choice !== "always_allow" || meaning !== null)
}

interface ApprovalPrimaryButtonProps {
  readonly choice: ApprovalChoice
  readonly label: string
  /** All that it would allow was in view. */
  readonly isRead: boolean
  readonly isLoading: boolean
  readonly isDisabled: boolean
  readonly onClick: () => void
}

/**
 * Turns isRead round into hasOtherKeys, so the button knows while part of the text is still
 * unread. The choice ends up only in a data attribute here; what is sent depends on onClick.
 */
const ApprovalPrimaryButton = ({
  choice,
  label,
  isRead,
  ...button
}: ApprovalPrimaryButtonProps) => (
  <CommandButton
    command={boundedCommands.approve}
    hasOtherKeys={!isRead}
    {...button}
    data-testid="oska-inbox-approval-choice"
    data-choice={choice}
  >
    {label}
  </CommandButton>
)
