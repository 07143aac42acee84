/*
 * Sends the answer to a project's question and notes in a shared store how that goes, by the id of
 * the question. While it is under way the store holds the expected item, then the stored one, or
 * none after a failure. Failures come back as a state instead of an error.
 */
import { getRetryAfterMs, isRetryableError } from "#shared/helpers/retry/index.ts"
import { extractProcedureErrorDetails, queryClient } from "../../../service/query/index.ts"
import { projectsKeys, type ProjectInboxItem, type ProjectsClient } from "../../projects/index.ts"
import type { AskAnswer, AskWriteState } from "../cards/AskCardProps.ts"
import { AskWrites } from "../cards/AskWrites.ts"
import { isTooLong } from "../inbox/kivetWrites.ts"
import { failedInboxWrite } from "../words/writes.ts"

/** By the ids of the questions. */
export const projectWrites = new AskWrites<ProjectInboxItem>()

/** Shows it as answered at once. What comes back says whether it is, and else why not. */
export async function answerProjectAsk(
  client: ProjectsClient,
  ask: ProjectInboxItem,
  answer: AskAnswer
): Promise<AskWriteState> {
  const { id } = ask
  const { choice: choiceId, text } = answer
  const sendAgain = (): void => void answerProjectAsk(client, ask, answer)
  const settle = (state: AskWriteState, item: ProjectInboxItem | null): AskWriteState => {
    projectWrites.note(id, { state, at: Date.now(), sendAgain, item })
    return state
  }
  // Checked before anything begins, so such an answer is noted but not sent.
  if (isTooLong(answer)) return settle("too_long", null)

  const at = Date.now()
  const by = client.viewer().id
  const expected: ProjectInboxItem = {
    ...ask,
    status: "answered",
    answer: { by, at: new Date(at).toISOString(), choiceId, text }
  }
  const sending = projectWrites.begin(id, { at, sendAgain, item: expected })
  const send = () => client.answer(ask, { choiceId, text })
  // The time is not compared, as the expected one comes from this device's clock.
  const isMine = ({ answer: known }: ProjectInboxItem): boolean =>
    known?.by === by && known.choiceId === choiceId && known.text === text
  const findStored = async (): Promise<ProjectInboxItem | undefined> =>
    (await client.listInbox(ask.projectId)).find((item) => item.id === id && isMine(item))
  try {
    // The same answer counts once.
    const item = await send().catch(unlessRefused(send)).catch(unlessRefused(findStored))
    queryClient.setQueryData<readonly ProjectInboxItem[]>(projectsKeys.inbox(null), (items) =>
      items?.map((known) => (known.id === id ? item : known))
    )
    return settle("sent", item)
  } catch (error) {
    const { code } = extractProcedureErrorDetails(error) ?? {}
    const failure = failedInboxWrite(code, { alwaysAllow: false, dismissal: false })
    // An older attempt gives its failure to its caller alone, so it cannot overwrite what a newer
    // one has noted.
    return sending.isLatest() ? settle(failure, null) : failure
  } finally {
    sending.end()
  }
}

/** Perhaps only the reply was lost. */
const unlessRefused =
  (next: () => Promise<ProjectInboxItem | undefined>) =>
  async (error: unknown): Promise<ProjectInboxItem> => {
    // An error that names a time to wait is passed on too, since the next step would follow at
    // once.
    if (!isRetryableError(error) || getRetryAfterMs(error) !== null) throw error
    const item = await next()
    if (!item) throw error
    return item
  }
