/*
 * Shows a drafted bot with its job and the apps it would use, and sends back one of three answers:
 * approve, decline or ask for changes. Everything somebody picks or types lives in the draft,
 * which the card reads and updates through `change`. App rows write levels and allowed tools
 * there, and `toHireAnswer` turns them into rights on approval. While `isOnChanges` is set, a text
 * field takes the place of the three buttons.
 */
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { HIRE_CHOICES, type InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import { SivoButton, SivoTextarea } from "../../../../base/design-system/index.ts"
import { CommandButton, ReadOnButton, useReadToEnd } from "../../../../talk/asking/index.ts"
import { hireAccessOf } from "../../words/hireAccess.ts"
import { kindLabel } from "../../words/kindLabel.ts"
import { splitSummary } from "../../words/splitTexts.ts"
import { useAskTexts } from "../../words/useAskTexts.ts"
import type { CardProps } from "../AskCard.tsx"
import type { AskAnswer } from "../AskCardProps.ts"
import type { AskDraft } from "../askDraft.ts"
import { KeyCard } from "../KeyCard.tsx"
import { HireAppRow } from "./HireAppRow.tsx"
import { HireScroll } from "./HireScroll.tsx"

/** A bot that was drafted: its job, its rights, and whether it begins. */
export function HireCard({ ask, draft, change, isBusy, stateOf, answer }: CardProps<"hire">) {
  const t = useAskTexts()
  const { item } = ask
  // Going back from the text field resets only `isOnChanges`, so the words are still there when it
  // is opened again. Likewise a new level leaves the ticked tools in `suggestions`.
  const { levels, suggestions, words, isOnChanges } = draft
  // `endMark` has to be rendered behind the job and the apps, which `HireScroll` does. Until
  // `isRead` is true, the approve button is told that it has other keys.
  const { endMark, isRead, readOn } = useReadToEnd(item.inboxItemId)
  return (
    <KeyCard
      title={<bdi>{kindLabel(item, t)}</bdi>}
      aside={readOn && !isBusy && !isOnChanges && <ReadOnButton onReadOn={readOn} />}
      className="@container/hire"
    >
      <HireScroll endMark={endMark}>
        <HireJob item={item} />
        {item.apps.length > 0 && (
          <section aria-label={t("hire.apps")}>
            <h3 className="pb-2 text-ui-xs text-subtle">{t("hire.apps")}</h3>
            <ul className="grid divide-y divide-default">
              {item.apps.map((app) => (
                <HireAppRow
                  key={app.server}
                  app={app}
                  choices={{ levels, suggestions }}
                  isBusy={isBusy}
                  onLevel={(level) => change({ levels: { ...levels, [app.server]: level } })}
                  onAllow={(tools) =>
                    change({ suggestions: { ...suggestions, [app.server]: tools } })
                  }
                />
              ))}
            </ul>
          </section>
        )}
      </HireScroll>
      {isOnChanges ? (
        <Changes
          words={words}
          isBusy={isBusy}
          onChange={(changed) => change({ words: changed })}
          onSend={() => answer({ choice: HIRE_CHOICES.changes, text: words.trim() }, "changes")}
          onBack={() => change({ isOnChanges: false })}
          sending={stateOf("changes")}
        />
      ) : (
        <div className="mt-0.5 flex flex-wrap gap-2">
          <CommandButton
            command={boundedCommands.approve}
            hasOtherKeys={!isRead}
            {...stateOf("main")}
            onClick={() => answer(toHireAnswer(item, draft))}
          >
            {t("hire.take_on")}
          </CommandButton>
          <SivoButton
            variant="secondary"
            isDisabled={isBusy}
            onClick={() => change({ isOnChanges: true })}
          >
            {t("hire.changes")}
          </SivoButton>
          <SivoButton
            variant="ghost"
            {...stateOf("decline")}
            onClick={() => answer({ choice: HIRE_CHOICES.decline, text: null }, "decline")}
          >
            {t("hire.decline")}
          </SivoButton>
        </div>
      )}
    </KeyCard>
  )
}

/** Older services take no rights: whoever has changed none needs none. */
function toHireAnswer({ apps }: InboxItemOf<"hire">, { levels, suggestions }: AskDraft): AskAnswer {
  // Sent as it is when nothing was changed, without an `access` key.
  const answer = { choice: HIRE_CHOICES.approve, text: null }
  // An app counts as changed once a level was picked, even if it is the one it had before. An
  // emptied list of tools doesn't count, so ticking a tool and unticking it again leaves the app
  // out.
  const changed = apps.filter(
    ({ server }) => levels[server] !== undefined || (suggestions[server]?.length ?? 0) > 0
  )
  if (changed.length === 0) return answer
  const access = changed.map((app) => {
    // `hireAccessOf` supplies the level where only tools were ticked and none was picked. The
    // other kinds have no level of their own, so the picked one is taken, or else "reads".
    const rights = hireAccessOf(app, { levels, suggestions })
    const level = rights.kind === "writes" ? rights.level : (levels[app.server] ?? "reads")
    // Tools go along only with "asks". Those ticked before a switch to "own" stay in the draft but
    // aren't sent: picking "own" for gmail gives { gmail: { level: "own", allowed: [] } }.
    const allowed = level === "asks" ? (suggestions[app.server] ?? []) : []
    return [app.server, { level, allowed }] as const
  })
  // Keyed by server, so of two apps with one server only the last would remain. The list above
  // uses the server as its React key and relies on the same rule.
  return { ...answer, access: Object.fromEntries(access) }
}

/** What somebody is for, point by point. */
export function HireJob({ item }: { readonly item: InboxItemOf<"hire"> }) {
  const { role, summary, fields } = item
  // A missing summary is split as an empty text. The rest is nested in the paragraph of the first
  // line and so appears only along with it.
  const { line, rest } = splitSummary(summary ?? "")
  return (
    <>
      {role && (
        <p dir="auto" className="[text-align:-webkit-match-parent] font-medium wrap-anywhere">
          {showHiddenCharacters(role)}
        </p>
      )}
      {line && (
        <p dir="auto" className="[text-align:-webkit-match-parent] wrap-anywhere">
          {showHiddenCharacters(line)}
          {rest && <span className="block text-muted">{showHiddenCharacters(rest)}</span>}
        </p>
      )}
      {fields.length > 0 && (
        <dl className="grid grid-cols-[fit-content(30%)_minmax(0,1fr)] gap-x-3 gap-y-1 select-text">
          {fields.map(({ label, value }) => (
            <div key={label} className="col-span-2 grid grid-cols-subgrid">
              <dt className="wrap-anywhere text-muted">
                <bdi>{showHiddenCharacters(label, "line")}</bdi>
              </dt>
              <dd
                dir="auto"
                className="[text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-wrap"
              >
                {showHiddenCharacters(value)}
              </dd>
            </div>
          ))}
        </dl>
      )}
    </>
  )
}

/**
 * The text belongs to the draft. It is passed on untrimmed at each keystroke, so that spaces can
 * be typed, and trimmed only when sent.
 */
interface ChangesProps {
  readonly words: string
  readonly isBusy: boolean
  /**
   * State of the "changes" answer alone. The field and the back button go by `isBusy` instead.
   */
  readonly sending: { readonly isLoading: boolean; readonly isDisabled: boolean }
  readonly onChange: (words: string) => void
  readonly onSend: () => void
  readonly onBack: () => void
}

function Changes({ words, isBusy, sending, onChange, onSend, onBack }: ChangesProps) {
  const t = useAskTexts()
  const label = t("hire.what_to_change")
  // Spaces and line breaks alone count as empty, which blocks both the button and Enter.
  const isEmpty = words.trim() === ""
  return (
    <>
      <SivoTextarea
        // Whoever has pressed the button wants to write.
        autoFocus
        rows={2}
        dir="auto"
        value={words}
        aria-label={label}
        placeholder={label}
        readOnly={isBusy}
        onChange={({ target }) => onChange(target.value)}
        onKeyDown={(event) => {
          // Shift+Enter keeps its line break, and an Enter that confirms a word in an input method
          // must not send half a text.
          if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return
          event.preventDefault()
          // The default was already prevented, so Enter on an empty field adds no line either. A
          // key held down repeats its event, and only the first one sends.
          if (!isEmpty && !event.repeat) onSend()
        }}
        className="field-sizing-content max-h-60"
      />
      <div className="flex flex-wrap gap-2">
        <SivoButton {...sending} isDisabled={isEmpty || sending.isDisabled} onClick={onSend}>
          {t("hire.send_changes")}
        </SivoButton>
        <SivoButton variant="ghost" isDisabled={isBusy} onClick={onBack}>
          {t("hire.back")}
        </SivoButton>
      </div>
    </>
  )
}
