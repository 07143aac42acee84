/*
 * Lists the members of a project with their bots, and lets the viewer invite more people and
 * choose which of their own bots take part. The member list comes from the project passed in,
 * while the activity of the viewer's bots comes from a separate query and is matched by id.
 * Inviting and picking each keep their own local state and write through the project hooks or
 * client. Neither edits the project here, so the list changes only when a new project arrives
 * through the props.
 */
import { useState } from "react"
import {
  SivoButton,
  SivoCheckbox,
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandList,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  invitablePeopleOf,
  useInvitePeople,
  useMyKivets,
  useNeedsKivetPick,
  useOnWriteFailed,
  useProjectsClient,
  useSearchPeople,
  useSettledValue,
  type Project
} from "../../../../bots/projects/index.ts"
import { useRoomHost } from "../../page/RoomHost.tsx"
import { ActorFace } from "../../people/ActorFace.tsx"
import { PersonDisc } from "../../people/PersonDisc.tsx"
import { kivetStateView } from "../../people/stateViews.ts"
import { useStateWords } from "../../people/useStateWords.ts"
import { useRoleOf } from "../../room/MentionCard.tsx"
import { TabSection } from "../TabSection.tsx"

/** Who works on a project, with the bots that they have brought along. */
export function PeopleSection({ project }: { readonly project: Project }) {
  const t = useTranslations("Bots.project_tabs")
  const { resolve, viewerId } = useRoomHost()
  const roleOf = useRoleOf()
  // While this is true, the picker stands open under the viewer's own row and the button that
  // toggles it is hidden, so it cannot be closed without a choice being saved. Once it is false,
  // isPicking alone decides.
  const needsPick = useNeedsKivetPick(project.id)
  // Activity is looked up here for the viewer's rows only. A bot that is not found in this list,
  // for instance while it loads, passes undefined to kivetStateView.
  const { kivets: own } = useMyKivets()
  const words = useStateWords()
  const [isPicking, setIsPicking] = useState(false)
  return (
    <TabSection title={t("people")} action={<InvitePeople project={project} />}>
      <ul className="grid">
        {project.members.map(({ person, kivets }) => (
          <li key={person.id} className="px-2 py-1 text-ui-sm">
            <div className="flex h-6 min-w-0 items-center gap-2">
              <PersonDisc person={person} size={20} />
              <bdi className="truncate">{person.name}</bdi>
              <span className="shrink-0 text-ui-xs text-subtle">
                {person.id === viewerId ? t("you") : roleOf({ kind: "person", id: person.id })}
              </span>
              {person.id === viewerId && !needsPick && (
                <SivoButton
                  variant="ghost"
                  size="sm"
                  aria-expanded={isPicking}
                  onClick={() => setIsPicking(!isPicking)}
                  className="ms-auto"
                >
                  {t("your_bots")}
                </SivoButton>
              )}
            </div>
            {kivets.map((kivet) => {
              // The const assertion keeps kind as the literal "kivet" instead of widening it to
              // string, which an actor reference told apart by its kind needs.
              const ref = { kind: "kivet", ownerId: person.id, id: kivet.id } as const
              return (
                <div key={kivet.id} className="flex h-6 min-w-0 items-center gap-2 ps-7">
                  <ActorFace actor={resolve(ref)} />
                  <bdi className="truncate text-muted">{kivet.name}</bdi>
                  {person.id === viewerId && (
                    <bdi className="min-w-0 truncate text-ui-xs text-subtle">
                      {kivetStateView(own.find(({ id }) => id === kivet.id)?.activity, words).word}
                    </bdi>
                  )}
                </div>
              )
            })}
            {person.id === viewerId && (needsPick || isPicking) && (
              <PickBots
                projectId={project.id}
                present={kivets.map(({ id }) => id)}
                onDone={() => setIsPicking(false)}
              />
            )}
          </li>
        ))}
      </ul>
    </TabSection>
  )
}

const SEARCH_AFTER_MS = 150

function InvitePeople({ project }: { readonly project: Project }) {
  const t = useTranslations("Bots.project_tabs")
  // The pending state is shown on the trigger, because the popover is already closed by the time
  // an invitation is on its way.
  const { invite, isPending } = useInvitePeople(project.id)
  const [isOpen, setIsOpen] = useState(false)
  // This state lives outside the popover's content, so closing the popover without a choice does
  // not clear what was typed.
  const [query, setQuery] = useState("")
  // The search follows the settled text, not each keystroke, so the results can trail the input
  // for a moment. Before any value has settled, it searches for the empty text.
  const { people, isLoading } = useSearchPeople(useSettledValue(query, SEARCH_AFTER_MS) ?? "")
  // Filtering inside the command list is off because the service has already matched the names and
  // the items carry ids as their values. Where no item is left, the message depends on the raw
  // results: if two people were found and invitablePeopleOf keeps neither, it says "all_in"; if
  // none were found, "nobody".
  return (
    <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
      <SivoPopoverTrigger asChild>
        <SivoButton variant="ghost" size="sm" isLoading={isPending}>
          {t("invite")}
        </SivoButton>
      </SivoPopoverTrigger>
      <SivoPopoverContent align="end" className="w-72 p-0">
        <SivoCommand label={t("search_people")} shouldFilter={false}>
          <SivoCommandInput
            autoFocus
            placeholder={t("search_people")}
            value={query}
            onValueChange={setQuery}
          />
          <SivoCommandList>
            {!isLoading && (
              <SivoCommandEmpty>
                {query.trim() === ""
                  ? t("type_a_name")
                  : t(people.length > 0 ? "all_in" : "nobody", { query })}
              </SivoCommandEmpty>
            )}
            {invitablePeopleOf(people, project).map((person) => (
              <SivoCommandItem
                key={person.id}
                value={person.id}
                onSelect={() => {
                  // Closing and clearing come first, so the popover does not stay open for the
                  // length of the request and starts empty next time.
                  setIsOpen(false)
                  setQuery("")
                  void invite([person.id])
                }}
              >
                <PersonDisc person={person} size={20} />
                <bdi className="truncate">{person.name}</bdi>
              </SivoCommandItem>
            ))}
          </SivoCommandList>
        </SivoCommand>
      </SivoPopoverContent>
    </SivoPopover>
  )
}

interface PickBotsProps {
  readonly projectId: string
  /**
   * Ids of the viewer's bots that are in the project already; they are the boxes ticked at the
   * start.
   */
  readonly present: readonly string[]
  readonly onDone: () => void
}

/** Which of their own bots somebody lets into the project. */
function PickBots({ projectId, present, onDone }: PickBotsProps) {
  const t = useTranslations("Bots.project_tabs")
  const client = useProjectsClient()
  const onWriteFailed = useOnWriteFailed()
  const { kivets, isLoaded } = useMyKivets()
  // Read from present only on the first render. If the project changes while the picker is open,
  // the ticks stay as the person left them.
  const [picked, setPicked] = useState<ReadonlySet<string>>(() => new Set(present))
  const [isSaving, setIsSaving] = useState(false)
  // Stands after all hooks, whose order must not change between renders. It also keeps save out of
  // reach until the bots are there: with an empty list, the filter below would send no ids at all.
  if (!isLoaded) return null
  const save = async (): Promise<void> => {
    setIsSaving(true)
    try {
      // Sends the whole choice, not the difference. Going through the loaded bots keeps their
      // order and drops ids that are no longer among them: with bots a and b, and a, b and x
      // picked, it sends a and b. No ticks send an empty list.
      await client.setMyProjectKivets(
        projectId,
        kivets.map(({ id }) => id).filter((id) => picked.has(id))
      )
      // Skipped on failure, so the picker stays open with its ticks and the person can save again.
      onDone()
    } catch {
      onWriteFailed(t("bots_failed"))
    } finally {
      setIsSaving(false)
    }
  }
  return (
    <fieldset className="mt-1 mb-2 grid gap-1 rounded-card-md bg-muted p-3">
      <legend className="sr-only">{t("pick_bots")}</legend>
      <p aria-hidden className="mb-1">
        {t("pick_bots")}
      </p>
      {kivets.map(({ id, name }) => (
        <label key={id} className="flex h-7 items-center gap-2">
          <SivoCheckbox
            checked={picked.has(id)}
            onCheckedChange={(isOn) => {
              // A new set is built because React ignores a state update that passes the same
              // object. The comparison with true treats any other value of the checkbox as off.
              const others = new Set([...picked].filter((known) => known !== id))
              setPicked(isOn === true ? others.add(id) : others)
            }}
          />
          <bdi className="truncate">{name}</bdi>
        </label>
      ))}
      <SivoButton
        size="sm"
        isLoading={isSaving}
        onClick={() => void save()}
        className="mt-1 justify-self-start"
      >
        {t("save_bots")}
      </SivoButton>
    </fieldset>
  )
}
