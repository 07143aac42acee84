/*
 * Keeps the recorded meetings of an account as one list in each workspace. Every change reads the
 * whole list of the open workspace, builds a new one and writes it back. A meeting begins with
 * start, where finish is null, and finish fills that in once. The first workspace begins with
 * example meetings, which are stored when the list is first read.
 */
import { TRPCError } from "@trpc/server"
import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"
import type { MeetingCategory } from "#shared/records/meetings/meetingDetails.ts"
import type { ChatPrivateContext } from "#shared/service/chat.ts"
import type { MeetingFinish, MeetingStart } from "#shared/service/meetingNotes.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import { exampleMeetings } from "./exampleMeetings.ts"

export interface StoredMeeting {
  readonly id: string
  readonly startedAt: string
  readonly calendarEvent: CalendarPromptSnapshot | null
  readonly hasTrainingConsent: boolean
  /** And not by the app. */
  readonly isRecordedByBot?: true
  /** Null while it is being recorded. */
  readonly finish: (Omit<MeetingFinish, "title"> & { readonly title: string }) | null
  readonly userTitle?: string | null
  readonly category?: MeetingCategory
  readonly speakerNames?: Readonly<Record<string, string>>
  /** When its summary was begun anew, in milliseconds since 1970. */
  readonly summarySince?: number
}

/** What a person has recorded, kept in the workspace that was open when the start arrived. */
export class Meetings {
  readonly #account: Account
  readonly #now: () => number

  constructor(account: Account, now: () => number) {
    this.#account = account
    this.#now = now
  }

  get all(): readonly StoredMeeting[] {
    const { here } = this.#account
    // Null means that nothing was ever written. An empty list is returned as it is, so the
    // examples do not come back once all of them are removed. They must be written at once,
    // because their ids are random and would differ at the next reading.
    const stored = here.read<readonly StoredMeeting[] | null>("meetings", null)
    if (stored) return stored
    const first = this.#isFirstWorkspace ? exampleMeetings(this.#now()) : []
    here.write("meetings", first)
    return first
  }

  /** Elsewhere nobody has recorded anything yet. */
  get #isFirstWorkspace(): boolean {
    const { organizations, workspace } = this.#account
    return organizations[0]!.workspaces[0]!.id === workspace.id
  }

  /** Where the meeting is, whatever workspace is open. */
  placeOf(wanted: string): ChatPrivateContext | null {
    for (const { id: organizationId, name: organizationName, workspaces } of this.#account
      .organizations) {
      for (const { id: workspaceId, name: workspaceName } of workspaces) {
        const { here } = this.#account.at(organizationId, workspaceId)
        // Reads the store directly and not through all, so a search puts no examples into
        // workspaces.
        const stored = here.read<readonly StoredMeeting[]>("meetings", [])
        if (stored.some(({ id }) => id === wanted)) {
          return { organizationId, organizationName, workspaceId, workspaceName }
        }
      }
    }
    return null
  }

  add(meeting: StoredMeeting): void {
    // Reading all first brings in the examples, so a first recording is added to them and does not
    // replace them.
    this.#write([...this.all, meeting])
  }

  remove(wanted: string): void {
    this.#write(this.all.filter(({ id }) => id !== wanted))
  }

  change(id: string, change: Partial<StoredMeeting>): void {
    this.#change(this.find(id), change)
  }

  start({ id, startedAt, calendarEvent }: MeetingStart): void {
    // The id comes from the caller, so a start that arrives twice is refused and does not make a
    // second entry.
    if (this.all.some((meeting) => meeting.id === id)) throw new TRPCError({ code: "CONFLICT" })
    // The choice last made with setConsent, kept for the account and copied into each new meeting.
    const hasTrainingConsent = this.#account.own.read("training consent", false)
    this.add({ id, startedAt, calendarEvent, hasTrainingConsent, finish: null })
  }

  finish(finish: MeetingFinish): StoredMeeting {
    const meeting = this.findUnfinished(finish.id)
    // A title of nothing but spaces is trimmed away and counts as none.
    const title = finish.title?.trim() || findTitle(meeting, finish)
    return this.#change(meeting, { finish: { ...finish, title } })
  }

  setConsent(id: string, hasTrainingConsent: boolean): void {
    this.#account.own.write("training consent", hasTrainingConsent)
    this.#change(this.find(id), { hasTrainingConsent })
  }

  find(wanted: string): StoredMeeting {
    return findOne(this.all, ({ id }) => id === wanted)
  }

  findUnfinished(id: string): StoredMeeting {
    const meeting = this.find(id)
    if (meeting.finish) throw new TRPCError({ code: "CONFLICT" })
    return meeting
  }

  #change(meeting: StoredMeeting, change: Partial<StoredMeeting>): StoredMeeting {
    // Merges only the top level: a change that names finish replaces all of it.
    const changed = { ...meeting, ...change }
    this.#write(this.all.map((one) => (one.id === meeting.id ? changed : one)))
    return changed
  }

  #write(meetings: readonly StoredMeeting[]): void {
    this.#account.here.write("meetings", meetings)
  }
}

/** That of its event, or its first words. */
function findTitle({ calendarEvent }: StoredMeeting, { transcript }: MeetingFinish): string {
  // Without a transcript this is undefined, and the title becomes "Meeting". "The washed-rind
  // cheeses need new pictures before Friday." gives "The washed-rind cheeses need new pictures".
  const words = transcript[0]?.text.split(/\s+/).slice(0, 6).join(" ")
  return calendarEvent?.title || words || "Meeting"
}
