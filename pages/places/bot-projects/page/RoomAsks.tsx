/*
 * Shows a project's open asks in a tray that folds, above the composer. RoomAsks joins the inbox
 * with the page's own writes to find what still waits, then shows either a list of AskRow or one
 * OpenedAsk. The opened card finds the claims and its own id in AskClaimsContext, which is how an
 * answer in words reaches the composer. Answers go out through answerProjectAsk.
 */
import { useMemo, useRef, useState, type KeyboardEvent } from "react"
import { flushSync } from "react-dom"
import { cn, SivoButton } from "../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import {
  answerProjectAsk,
  AskClaimsContext,
  ProjectAskCard,
  projectWrites,
  TrayFold,
  TrayHeader,
  type AskClaims
} from "../../../bots/asks/index.ts"
import {
  useProjectInbox,
  useProjectsClient,
  type ProjectInboxItem
} from "../../../bots/projects/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { usePageStore } from "../../../service/account-change/index.ts"
import { ActorFace } from "../people/ActorFace.tsx"
import { useRoomHost } from "./RoomHost.tsx"

interface RoomAsksProps {
  /** For answers in words, which the room's composer takes. */
  readonly claims: AskClaims
  /**
   * Moves the focus out of the tray, once an answer is given.
   */
  readonly onLeave: () => void
}

/** What the project asks of everybody in it. Whoever answers first has answered. */
export function RoomAsks({ claims, onLeave }: RoomAsksProps) {
  const t = useTranslations("Bots.room.asks")
  const { projectId } = useRoomHost()
  const { items } = useProjectInbox(projectId)
  const writes = usePageStore(projectWrites)
  const header = useRef<HTMLButtonElement>(null)
  // Whether the tray is unfolded and which ask is chosen are kept apart, so that going back to the
  // list does not fold the tray.
  const [isOpen, setIsOpen] = useState(false)
  const [openId, setOpenId] = useState<string | null>(null)
  // An ask that has an answer in the local writes is dropped at once, even while the inbox still
  // calls it waiting.
  const waiting = useMemo(
    () => items.filter(({ id, status }) => status === "waiting" && !writes.get(id)?.item?.answer),
    [items, writes]
  )
  const [first] = waiting
  // This return has to stay below the hooks, since React needs them to run in the same order on
  // each render.
  if (!first) return null
  // A single ask opens without being chosen. Among several, openId has to match one that still
  // waits. Take A, B and C with B open: once B is answered the list of A and C shows, and once
  // only C is left, C opens by itself.
  const opened = waiting.length === 1 ? first : waiting.find(({ id }) => id === openId)
  const fold = (): void => {
    // The fold is rendered before the focus moves, so that the header is focused in the tray's
    // final state.
    flushSync(() => {
      setIsOpen(false)
      setOpenId(null)
    })
    header.current?.focus()
  }
  // Escape goes back one step at a time. With three asks and one open, the first press returns to
  // the list and the second folds the tray; with a single ask the first press folds it. A press
  // that something inside has already handled is left alone, and preventDefault marks this one as
  // handled for whatever lies further out.
  const stepOut = (event: KeyboardEvent): void => {
    if (event.defaultPrevented || event.key !== "Escape" || !isOpen) return
    event.preventDefault()
    if (opened && waiting.length > 1) setOpenId(null)
    else fold()
  }
  return (
    <section
      aria-label={t("label")}
      onKeyDown={stepOut}
      className="mb-2 overflow-hidden rounded-card-md border border-default bg-card text-ui-sm"
    >
      <TrayHeader
        ref={header}
        isOpen={isOpen}
        title={waiting.length === 1 ? first.question : t("waiting", { count: waiting.length })}
        onClick={() => (isOpen ? fold() : setIsOpen(true))}
      />
      <TrayFold isOpen={isOpen}>
        <div
          className={cn(
            "max-h-[50vh] overflow-y-auto border-t border-default",
            opened ? "p-2" : "py-1"
          )}
        >
          {opened ? (
            <>
              {waiting.length > 1 && (
                <SivoButton
                  variant="ghost"
                  size="xs"
                  className="ms-4"
                  onClick={() => setOpenId(null)}
                >
                  {t("all")}
                </SivoButton>
              )}
              <AskClaimsContext value={{ claims, cardId: opened.id }}>
                <OpenedAsk key={opened.id} ask={opened} onAnswered={onLeave} />
              </AskClaimsContext>
            </>
          ) : (
            waiting.map((ask) => <AskRow key={ask.id} ask={ask} onOpen={() => setOpenId(ask.id)} />)
          )}
        </div>
      </TrayFold>
    </section>
  )
}

interface AskProps {
  readonly ask: ProjectInboxItem
}

function AskRow({ ask, onOpen }: AskProps & { readonly onOpen: () => void }) {
  const dates = useDatesCopy()
  // Renews the ages of the rows once a minute.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { resolve } = useRoomHost()
  return (
    <button
      type="button"
      onClick={onOpen}
      className="flex w-full min-w-0 items-center gap-2 px-hang py-1.5 text-start hover:bg-state-hover"
    >
      <ActorFace actor={resolve(ask.askedBy)} />
      <bdi className="min-w-0 flex-1 truncate">{ask.question}</bdi>
      <span className="shrink-0 text-ui-xs text-subtle">
        {formatAge(Date.parse(ask.createdAt), now, dates)}
      </span>
    </button>
  )
}

function OpenedAsk({ ask, onAnswered }: AskProps & { readonly onAnswered: () => void }) {
  const client = useProjectsClient()
  const { project, resolve } = useRoomHost()
  const writes = usePageStore(projectWrites)
  return (
    <ProjectAskCard
      ask={ask}
      projectName={project?.name ?? ""}
      askerName={resolve(ask.askedBy).name}
      write={writes.get(ask.id) ?? null}
      onAnswer={async (answer) => {
        // Called before the sending is awaited, so the focus moves at once and does so even if the
        // answer fails to go through.
        onAnswered()
        // The card learns true only for "sent"; any other outcome counts as not answered.
        return (await answerProjectAsk(client, ask, answer)) === "sent"
      }}
    />
  )
}
