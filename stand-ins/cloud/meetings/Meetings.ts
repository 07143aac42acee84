import { TRPCError } from "@trpc/server"
import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"
import type { MeetingFinish, MeetingStart } from "#shared/service/meetingNotes.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"

export interface StoredMeeting {
  readonly id: string
  readonly startedAt: string
  readonly calendarEvent: CalendarPromptSnapshot | null
  readonly hasTrainingConsent: boolean
  /** Null while it is being recorded. */
  readonly finish: (Omit<MeetingFinish, "title"> & { readonly title: string }) | null
}

/** What a person has recorded, kept in the workspace that was open when the start arrived. */
export class Meetings {
  readonly #account: Account

  constructor(account: Account) {
    this.#account = account
  }

  get all(): readonly StoredMeeting[] {
    return this.#account.here.read<readonly StoredMeeting[]>("meetings", [])
  }

  start({ id, startedAt, calendarEvent }: MeetingStart): void {
    if (this.all.some((meeting) => meeting.id === id)) throw new TRPCError({ code: "CONFLICT" })
    const hasTrainingConsent = this.#account.own.read("training consent", false)
    this.#write([...this.all, { id, startedAt, calendarEvent, hasTrainingConsent, finish: null }])
  }

  finish(finish: MeetingFinish): StoredMeeting {
    const meeting = this.#find(finish.id)
    if (meeting.finish) throw new TRPCError({ code: "CONFLICT" })
    const title = finish.title?.trim() || findTitle(meeting, finish)
    return this.#change(meeting, { finish: { ...finish, title } })
  }

  setConsent(id: string, hasTrainingConsent: boolean): void {
    this.#account.own.write("training consent", hasTrainingConsent)
    this.#change(this.#find(id), { hasTrainingConsent })
  }

  #find(wanted: string): StoredMeeting {
    return findOne(this.all, ({ id }) => id === wanted)
  }

  #change(meeting: StoredMeeting, change: Partial<StoredMeeting>): StoredMeeting {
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
  const words = transcript[0]?.text.split(/\s+/).slice(0, 6).join(" ")
  return calendarEvent?.title || words || "Meeting"
}
