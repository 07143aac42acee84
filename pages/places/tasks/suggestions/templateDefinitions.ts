/** Within which hours a suggested task runs. Each person gets a time of their own. */
export interface TimeWindow {
  /**
   * From 0 to 23 and not after endHour; resolveSeededTime throws otherwise.
   */
  readonly startHour: number
  /**
   * The last possible start, itself included: with 10, a task may begin at 10:00 but not at 10:15.
   */
  readonly endHour: number
}

/**
 * The window belongs to both modes, the days only to "weekly", so check the mode before reading
 * them.
 */
export type TemplateSchedule = { readonly timeWindow: TimeWindow } & (
  | { readonly mode: "daily" }
  /** From 0 for Sunday. */
  | { readonly mode: "weekly"; readonly daysOfWeek: readonly number[] }
)

interface Template<Id extends string> {
  /** Names its texts, too. */
  readonly id: Id
  readonly schedule: TemplateSchedule
}

/**
 * A connector fits when either its dbName or its templateRef is in the list, and one fitting
 * connector that is ready is enough for the template to be offered.
 */
export interface ConnectorTemplate<Id extends string = string> extends Template<Id> {
  /** The kinds of connectors with which it works. */
  readonly connectorDbNames: readonly string[]
}

/**
 * Monday to Friday, as 0 is Sunday.
 */
const workdays = [1, 2, 3, 4, 5]
const weekly = (
  daysOfWeek: readonly number[],
  startHour: number,
  endHour: number
): TemplateSchedule => ({ mode: "weekly", daysOfWeek, timeWindow: { startHour, endHour } })

/** Only for those who have such a connector. The first ones are shown. */
export const CONNECTOR_SUGGESTED_TASK_TEMPLATE_DEFINITIONS = [
  {
    id: "inbox",
    schedule: weekly(workdays, 6, 8),
    connectorDbNames: ["mail", "gmail", "outlook", "imap"]
  },
  {
    id: "meetings",
    schedule: weekly(workdays, 7, 8),
    connectorDbNames: ["calendar", "google_calendar", "outlook_calendar", "caldav"]
  },
  {
    id: "reviews",
    schedule: weekly(workdays, 8, 10),
    connectorDbNames: ["github", "github_app", "gitlab", "gitlab_app"]
  },
  {
    id: "outdoors",
    schedule: { mode: "daily", timeWindow: { startHour: 5, endHour: 7 } },
    connectorDbNames: ["weather", "tides"]
  },
  { id: "stalls", schedule: weekly([3], 9, 11), connectorDbNames: ["market-stalls"] },
  { id: "budget", schedule: weekly([1], 8, 10), connectorDbNames: ["budget"] },
  {
    id: "team",
    schedule: weekly([5], 14, 16),
    connectorDbNames: ["slack", "slack_app", "teams", "mattermost"]
  }
] as const satisfies readonly ConnectorTemplate[]

/**
 * These fill the places that connector templates leave free, in this order, so moving an entry
 * changes what people see. Someone without a fitting connector gets the first four.
 */
export const NO_CONNECTOR_SUGGESTED_TASK_TEMPLATES = [
  { id: "trade_news", schedule: weekly(workdays, 7, 9) },
  { id: "menu", schedule: weekly([4], 14, 16) },
  { id: "lessons", schedule: weekly([0], 16, 18) },
  { id: "rules", schedule: weekly([1], 8, 10) },
  { id: "prices", schedule: weekly([2], 8, 10) }
] as const satisfies readonly Template<string>[]

/**
 * Derived from both lists, so a new entry's id joins by itself. This works because "as const"
 * keeps each id as a literal, while "satisfies" checks the shape without widening it to string.
 */
export type TemplateId =
  | (typeof CONNECTOR_SUGGESTED_TASK_TEMPLATE_DEFINITIONS)[number]["id"]
  | (typeof NO_CONNECTOR_SUGGESTED_TASK_TEMPLATES)[number]["id"]
