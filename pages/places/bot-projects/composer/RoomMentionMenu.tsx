/*
 * Offers people, bots and project files while somebody types behind "@", and turns a picked row
 * into a chip in the text. The composer's trigger carries the query; useMentions matches it
 * against the project's own people and bots, the people directory and the drive, and joins the
 * rows in that order. RoomMentionRows shows them and, on a pick, hands the trigger attributes made
 * of the row's key and chip text. Members and files follow the query at once, the directory only
 * once it has settled.
 */
import type { ReactNode } from "react"
import { SivoDocumentIcon, IconUsers2 } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { toFileNameParts } from "../../../bots/documents/index.ts"
import {
  docToken,
  invitablePeopleOf,
  matchMentionables,
  matchProjectFiles,
  mentionablesOf,
  outsideMentionables,
  useDrive,
  useMyKivets,
  useSearchPeople,
  useSettledValue,
  type Mentionable
} from "../../../bots/projects/index.ts"
import {
  ComposerMentionMenu,
  useMentionTrigger,
  type ComposerMentionRow,
  type MentionTrigger
} from "../../../talk/composer/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { ActorFace } from "../people/ActorFace.tsx"
import { PersonDisc } from "../people/PersonDisc.tsx"
import { mentionAttrs } from "./roomTextOfMessage.ts"

const MENU_ROWS = 8
const OUTSIDE_ROWS = 3
const FILE_ROWS = 4
/** The directory isn't asked for each letter. */
const SEARCH_AFTER_MS = 150

/** Behind "@" in a room's composer: people, bots, everybody, files. */
export function RoomMentionMenu() {
  const trigger = useMentionTrigger()
  return trigger && <RoomMentionRows trigger={trigger} />
}

interface RoomMention extends ComposerMentionRow {
  /** What the chip in the text says. */
  readonly chip: string
}

function RoomMentionRows({ trigger }: { readonly trigger: MentionTrigger }) {
  const t = useTranslations("Bots.room.mention")
  const { rows, isLoading } = useMentions(trigger.query)
  // Who writes on in words isn't looking for anybody any more.
  const isName = !/\s.*\s/.test(trigger.query)
  // "Idris Oka" has one space and still finds rows. "Idris can you" has two, so the menu gets no
  // rows and no "no match" text either. That text also waits for the directory, or it would deny
  // somebody who is still being looked up.
  return (
    <ComposerMentionMenu
      trigger={trigger}
      label={t("label")}
      rows={isName ? rows : noRows}
      emptyText={isName && !isLoading ? t("no_match", { query: trigger.query }) : null}
      onPick={(index) => {
        const row = rows[index]
        if (row) trigger.pick(mentionAttrs(row.key, row.chip))
      }}
    />
  )
}

const noRows: readonly RoomMention[] = []

function useMentions(query: string) {
  const t = useTranslations("Bots.room")
  const { project, projectId, viewerId, resolve } = useRoomHost()
  const { kivets } = useMyKivets()
  const { files } = useDrive(projectId)
  const settledQuery = useSettledValue(query, SEARCH_AFTER_MS) ?? ""
  const { people, isLoading } = useSearchPeople(settledQuery)
  // React needs the same hooks in each render, so this return stands below all of them. Without a
  // project the answer counts as loading, which keeps the "no match" text away.
  if (!project) return { rows: noRows, isLoading: true }

  const labels = { lead: t("lead.tag"), here: t("mention.here") }
  const all = mentionablesOf(project, viewerId, labels, kivets)
  const inside = matchMentionables(all, query).slice(0, MENU_ROWS)
  // The people found belong to the settled query, so they are matched once more against the one
  // typed now. Outsiders fill what the insiders leave of the 8 rows, but get 3 at least: 2 inside
  // leave 6 outside, and 8 inside still leave 3.
  const outside = outsideMentionables(invitablePeopleOf(people, project), all, query)
    .filter((item) => matchMentionables([item], query).length > 0)
    .slice(0, Math.max(OUTSIDE_ROWS, MENU_ROWS - inside.length))
  // Somebody from outside is drawn from the search result. If the result no longer has that id,
  // the face falls back to what the room resolves.
  const faceOf = ({ ref, place }: Mentionable): ReactNode => {
    if (ref === null) return <IconUsers2 size={16} />
    const person = people.find(({ id }) => ref.kind === "person" && id === ref.id)
    return place === "outside" && person ? (
      <PersonDisc person={person} size={16} />
    ) : (
      <ActorFace actor={resolve(ref)} />
    )
  }
  const metaOf = ({ place, owner, subtitle }: Mentionable): string | null => {
    if (place === "mine") return t("mention.yours")
    return owner === null ? subtitle : t("role.bot_of", { owner })
  }
  const found = [...inside, ...outside].map((item): RoomMention => ({
    key: item.token,
    icon: faceOf(item),
    label: item.name,
    chip: `@${item.label}`,
    meta: metaOf(item),
    group: item.place === "outside" ? t("mention.outside") : undefined,
    tag: item.place === "lead" && item.name !== labels.lead ? labels.lead : undefined
  }))
  const named = matchProjectFiles(files, query)
    .slice(0, FILE_ROWS)
    .map(({ path }): RoomMention => {
      const { fileName, folder } = toFileNameParts(path)
      return {
        key: docToken(path),
        icon: <SivoDocumentIcon name={fileName} />,
        label: fileName,
        chip: fileName,
        meta: folder,
        group: t("mention.files")
      }
    })
  // Between a letter and the settled query the directory's answer is an old one, so this span
  // counts as loading too.
  return { rows: [...found, ...named], isLoading: isLoading || settledQuery !== query }
}
