/*
 * Finds everyday words for a connector's tool from nothing but the names of server and tool.
 * `connectorTaskOf` splits both into words, sorts the server into a kind of app by `APPS`, and
 * goes down `TASKS` until a rule fits; that rule's `task` picks the texts. The first fit wins, so
 * the order of the table is part of its meaning: a narrow rule has to stand above a broad one that
 * would also match.
 */
import { toolWordsPastApp, toWords } from "./toolWords.ts"
import type { AskTexts } from "./useAskTexts.ts"

/** Which apps do the same for people. */
const APPS = {
  mail: ["gmail", "mail", "email", "outlook"],
  calendar: ["calendar", "calendars"],
  chat: ["slack", "teams", "discord", "chat", "mattermost"],
  pages: ["notion", "confluence", "docs", "wiki", "coda"],
  files: ["drive", "dropbox", "onedrive", "sharepoint", "box", "files"],
  issues: ["linear", "jira", "asana", "trello", "todoist", "clickup"],
  code: ["github", "gitlab", "bitbucket"],
  tables: ["sheets", "excel", "airtable"],
  customers: ["hubspot", "salesforce", "pipedrive", "crm"]
} as const
type AppKind = keyof typeof APPS

/**
 * One blank between words, as `connectorTaskOf` splits there. A double blank would make an empty
 * word, and that would match a tool name that has no words.
 */
const READS = "get list search read fetch find query view download count export describe lookup"
const DELETES = "delete remove trash purge drop"
const WRITES = "create write add update edit append insert replace set change duplicate move rename"

/**
 * A condition that is left out holds for everything; those that are given must hold together.
 */
interface TaskRule {
  readonly in?: readonly AppKind[]
  readonly verbs?: string
  readonly things?: string
  readonly task: string
}

/** `verbs` begin the tool's name, `things` stand anywhere in it. The first that fits says it. */
const TASKS = [
  { in: ["mail"], things: "draft drafts", task: "draft_mail" },
  { in: ["mail"], verbs: "send reply forward", task: "send_mail" },
  { in: ["mail"], verbs: READS, task: "read_mail" },
  {
    in: ["mail"],
    verbs: `label archive mark star untrash ${DELETES} ${WRITES}`,
    task: "sort_mail"
  },
  { in: ["calendar"], verbs: `${READS} suggest`, task: "read_calendar" },
  { in: ["calendar"], verbs: "create add schedule insert book invite", task: "plan_event" },
  { in: ["calendar"], verbs: `respond cancel ${WRITES} ${DELETES}`, task: "change_event" },
  { in: ["chat"], verbs: READS, task: "read_messages" },
  { in: ["chat"], verbs: "send post reply schedule write create", task: "post_message" },
  { in: ["code"], verbs: "merge", task: "merge" },
  { in: ["code"], verbs: "create open", things: "pull pr merge mr", task: "open_pull_request" },
  {
    in: ["pages", "files", "issues", "code", "tables"],
    verbs: "create add post write reply comment",
    things: "comment comments reply review note",
    task: "write_comment"
  },
  { in: ["code"], verbs: READS, things: "issue issues", task: "read_issues" },
  { in: ["code"], verbs: `close assign ${WRITES}`, things: "issue issues", task: "write_issue" },
  { in: ["code"], verbs: READS, task: "read_code" },
  { in: ["code"], verbs: `push commit fork ${WRITES} ${DELETES}`, task: "change_code" },
  { in: ["issues"], verbs: READS, task: "read_issues" },
  { in: ["issues"], verbs: `close assign complete transition ${WRITES}`, task: "write_issue" },
  { in: ["files"], verbs: "share", task: "share_file" },
  { in: ["files"], verbs: READS, task: "read_files" },
  { in: ["files"], verbs: `upload save copy ${WRITES}`, task: "save_file" },
  { in: ["pages"], verbs: READS, task: "read_pages" },
  { in: ["pages"], verbs: WRITES, task: "write_page" },
  { in: ["tables"], verbs: READS, task: "read_cells" },
  { in: ["tables"], verbs: `${WRITES} clear`, task: "write_cells" },
  { in: ["customers"], verbs: READS, task: "read_records" },
  { in: ["customers"], verbs: `${WRITES} merge`, task: "write_records" },
  { verbs: DELETES, task: "delete" }
] as const satisfies readonly TaskRule[]

export interface ConnectorTask {
  readonly title: (app: string) => string
  readonly does: (app: string) => string
  readonly whatever: string
}

/** What people call it when a tool does its work. Null for what nobody has a word for. */
export function connectorTaskOf(server: string, tool: string, t: AskTexts): ConnectorTask | null {
  // Verbs are compared with the first word alone, so this has to return the verb in front.
  const words = toolWordsPastApp(server, tool)
  const kind = kindOf(server)
  // For a code host, the words "create", "pull", "request" pass the "merge" rule and stop at
  // `open_pull_request`, because "pull" is among its things. If `change_code` stood higher, it
  // would take them, as "create" is one of `WRITES`. Annotating the parameter as `TaskRule` lets
  // rules without `verbs` or `things` be read like the others, while the result keeps its literal
  // task.
  const found = TASKS.find(
    ({ in: kinds, verbs, things }: TaskRule) =>
      (!kinds || (kind !== null && kinds.includes(kind))) &&
      (verbs === undefined || verbs.split(" ").includes(words[0] ?? "")) &&
      (things === undefined || things.split(" ").some((thing) => words.includes(thing)))
  )
  // A deletion in pages or files has no rule of its own and ends at the last one, which asks for
  // no kind of app. A server of unknown kind can match only that rule.
  return found ? texts(t, found.task) : null
}

/**
 * Words must match whole, and a name without any listed word has no kind.
 */
function kindOf(server: string): AppKind | null {
  const words = toWords(server)
  // "outlook_calendar" is a calendar.
  const kinds = words.flatMap((word) =>
    (Object.keys(APPS) as AppKind[]).filter((kind) =>
      (APPS[kind] as readonly string[]).includes(word)
    )
  )
  // The last match wins: "outlook" gives mail, "calendar" gives calendar, and calendar stays.
  // Taking the first would sort that server under mail.
  return kinds.at(-1) ?? null
}

const texts = (t: AskTexts, task: (typeof TASKS)[number]["task"]): ConnectorTask => ({
  // The app's name is filled in when the caller has it; `whatever` needs none and is translated at
  // once.
  title: (app) => t(`tasks.${task}.title`, { app }),
  does: (app) => t(`tasks.${task}.does`, { app }),
  whatever: t(`tasks.${task}.whatever`)
})
