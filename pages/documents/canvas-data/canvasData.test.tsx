/*
 * Checks that the cached documents of a chat stay right while changes are on their way. The hooks
 * and the query client are the real ones, and answerService stands in for the service. Many tests
 * hold an answer back as a promise, and so decide in which order saves, refusals and lists arrive.
 * The tests of the list share one key and begin by setting its data. The last ones cover shares,
 * the question before leaving a sheet, and errors for content that is too large.
 */
import { useQuery } from "@tanstack/react-query"
import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type {
  CanvasList,
  CanvasShareTarget,
  CanvasUpdate,
  UpdatedCanvas
} from "#shared/service/canva.ts"
import { aCanvas } from "../../../shared/records/canvas/fixtures/aCanvas.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../service/account/examples/answerService.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { FileUploadRequestError } from "../../service/storage-transfer/index.ts"
import {
  useCreateCanva,
  useShareCanva,
  useUnshareCanva,
  useUpdateCanva
} from "./canvasMutations.ts"
import { isTooLargeSaveError } from "./isTooLargeSaveError.ts"
import { useSpreadsheetLeaveQuestion } from "./useSpreadsheetLeaveQuestion.ts"

const own = aCanvas({ version: 2, role: "user", content: "saved", order: 1.5 })
const listKey = procedureUtils.canva.all.queryKey({ chatId: "talk" })
/**
 * Gives one short text per version, such as "2 saved", and undefined while no list is cached.
 */
const shown = () =>
  queryClient.getQueryData(listKey)?.items.map(({ version, content }) => `${version} ${content}`)

/** Gives what a hook gives. */
async function use<Value>(useValue: () => Value): Promise<Value> {
  // Set again on each draw, but the caller gets only what was there when mounting ended. That is
  // enough for functions such as mutate, not for state that changes later.
  let value: Value
  function Caller() {
    value = useValue()
    return null
  }
  await mount(<Caller />)
  return value!
}

it("takes back only the change that was refused, and keeps the newest text", async () => {
  // Each save waits on a promise of its own, so the test can settle them one by one.
  const saves: { content: string; answer: PromiseWithResolvers<UpdatedCanvas> }[] = []
  answerService({
    "canva.update"({ content }: CanvasUpdate) {
      const answer = Promise.withResolvers<UpdatedCanvas>()
      saves.push({ content, answer })
      return answer.promise
    }
  })
  // The cursor is there to show at the end that changes to the items leave the rest of the list
  // alone.
  queryClient.setQueryData(listKey, { items: [own], nextCursor: 7 })
  const { mutate } = await use(useUpdateCanva)
  const update = { chatId: "talk", id: own.id, version: 2 }
  for (const content of ["first", "second", "third"]) mutate({ ...update, content })
  await expect.poll(shown).toEqual(["2 third"])
  // One after the other, or an older text could arrive last.
  await expect.poll(() => saves.length).toBe(1)
  // Arrives between the saves. Showing a change replaces only version 2, so this one has to
  // survive all that follows.
  const written = aCanvas({ version: 3, content: "by the next answer", order: 2 })
  queryClient.setQueryData(listKey, (list) => list && { ...list, items: [own, written] })

  // The tidied text becomes the saved state, but "second" and "third" are still waiting on top of
  // it, so "third" stays in view.
  saves[0]!.answer.resolve({ contentUpdatedAt: new Date(), content: "first, tidied" })
  await expect.poll(() => saves.length).toBe(2)
  expect(shown()).toEqual(["2 third", "3 by the next answer"])
  // Takes out "second" alone. A refusal does not stop the queue either: the third save still goes
  // out.
  saves[1]!.answer.reject(new Error("Refused"))
  await expect.poll(() => saves.length).toBe(3)
  expect(shown()).toEqual(["2 third", "3 by the next answer"])
  // Now no change is left, and what shows is the last state the service took: "first, tidied", not
  // the "saved" of the beginning.
  saves[2]!.answer.reject(new Error("Refused"))
  await expect.poll(shown).toEqual(["2 first, tidied", "3 by the next answer"])
  expect(queryClient.getQueryData(listKey)?.nextCursor).toBe(7)
  expect(saves.map(({ content }) => content)).toEqual(["first", "second", "third"])
})

it("keeps what somebody else has saved while a change was refused", async () => {
  const answer = Promise.withResolvers<UpdatedCanvas>()
  const asked = answerService({ "canva.update": () => answer.promise })
  queryClient.setQueryData(listKey, { items: [own] })
  const { mutate } = await use(useUpdateCanva)
  mutate({ chatId: "talk", id: own.id, version: 2, content: "refused" })
  await expect.poll(() => asked.length).toBe(1)
  expect(shown()).toEqual(["2 refused"])
  // The other time is what counts: takeBackCanvaUpdate compares it with the time of the last
  // change, and a difference tells that the list was written since. The colleague's text then
  // becomes the saved state.
  const elsewhere = { ...own, content: "by a colleague", contentUpdatedAt: new Date("2026-06-01") }
  queryClient.setQueryData(listKey, { items: [elsewhere] })
  answer.reject(new Error("Refused"))
  await expect.poll(() => queryClient.isMutating()).toBe(0)
  expect(shown()).toEqual(["2 by a colleague"])
})

it("shows a version that was made once, however often it is answered", async () => {
  // Both calls get the same version 2. The second answer replaces the first in the list instead of
  // standing beside it.
  answerService({ "canva.create": () => own })
  queryClient.setQueryData(listKey, { items: [aCanvas()] })
  const { mutateAsync } = await use(useCreateCanva)
  const canvas = { chatId: "talk", parentId: own.id, parentVersion: 1, content: own.content }
  await Promise.all([mutateAsync(canvas), mutateAsync(canvas)])
  expect(shown()).toEqual([`1 ${aCanvas().content}`, "2 saved"])
})

it("is not overwritten by a list that was written before the change", async () => {
  const lists = [Promise.withResolvers<CanvasList>(), Promise.withResolvers<CanvasList>()]
  let reads = 0
  answerService({
    "canva.all": () => lists[reads++]!.promise,
    "canva.create": () => own
  })
  queryClient.setQueryData(listKey, { items: [aCanvas()] })
  const { mutateAsync } = await use(() => {
    // The data set above never grows stale by itself, so mounting reads nothing, and the reads
    // counted here come from refetching or invalidating.
    useQuery(
      { ...procedureUtils.canva.all.queryOptions({ chatId: "talk" }), staleTime: Infinity },
      queryClient
    )
    return useCreateCanva({
      // Somebody looks at the window while the change is on its way.
      onMutate: () => void queryClient.refetchQueries({ queryKey: listKey })
    })
  })
  await mutateAsync({ chatId: "talk", parentId: own.id, parentVersion: 1, content: "saved" })
  // The first read began after the change had cancelled earlier ones, so it was still running at
  // the end, and the list was asked for again.
  await expect.poll(() => reads).toBe(2)
  // The older list comes without version 2. It belongs to the read that was replaced and must not
  // reach the cache.
  lists[0]!.resolve({ items: [aCanvas()] })
  lists[1]!.resolve({ items: [aCanvas(), { ...own, content: "read again" }] })
  await expect.poll(shown).toContain("2 read again")
})

it.each([
  { when: "is taken", answer: () => ({ contentUpdatedAt: new Date() }) },
  {
    when: "is refused",
    answer: () => {
      throw new Error("Refused")
    }
  }
])("asks again for a list that a change has cut off, once that $when", async ({ answer }) => {
  const written = aCanvas({ version: 3, content: "by the next answer", order: 2 })
  let reads = 0
  // The first read never answers, so version 3 can only come from a second one.
  answerService({
    "canva.all": () =>
      reads++ === 0 ? Promise.withResolvers<CanvasList>().promise : { items: [own, written] },
    "canva.update": answer
  })
  queryClient.setQueryData(listKey, { items: [own] })
  const { mutate } = await use(() => {
    useQuery(
      { ...procedureUtils.canva.all.queryOptions({ chatId: "talk" }), staleTime: Infinity },
      queryClient
    )
    return useUpdateCanva()
  })
  void queryClient.invalidateQueries({ queryKey: listKey })
  // The read has to be on its way before the change begins, or there would be nothing to cut off.
  await expect.poll(() => reads).toBe(1)
  mutate({ chatId: "talk", id: own.id, version: 2, content: "typed" })
  await expect.poll(shown).toContain("3 by the next answer")
})

it("knows at once whether a document is shared", async () => {
  const target: CanvasShareTarget = { chatId: "talk", canvasId: own.id, canvasVersion: 2 }
  answerService({ "canva.share": () => ({ id: "link" }), "canva.unshare": () => undefined })
  // No component uses this query here, so invalidating it only marks it stale. What is read is
  // what the change itself has written.
  const state = () =>
    queryClient.getQueryData(procedureUtils.canva.getSharedByCanvasId.queryKey(target))
  const { share, unshare } = await use(() => ({
    share: useShareCanva(target),
    unshare: useUnshareCanva(target)
  }))
  await share.mutateAsync()
  expect(state()).toMatchObject({ id: "link", isOutdated: false })
  await unshare.mutateAsync()
  expect(state()).toBeNull()
})

it("asks once before changes of a sheet are lost", async () => {
  const ask = await use(useSpreadsheetLeaveQuestion)
  // The second question comes while the first is open; one click answers both.
  const answers = [ask("leave"), ask("continue")]
  await page.getByRole("button", { name: "Discard and leave" }).click()
  expect(await Promise.all(answers)).toEqual([true, true])
  const unanswered = ask("continue")
  await expect.element(page.getByRole("button", { name: "Discard and go on" })).toBeVisible()
  await userEvent.keyboard("{Escape}")
  expect(await unanswered).toBe(false)
})

const upload = (status: number) =>
  new FileUploadRequestError({ status, statusText: "", responseText: "" })
/**
 * Without a status there is no `meta` at all, as for an error known only by its data.
 */
const call = (data: unknown, status?: number) =>
  Object.assign(new TRPCClientError("Refused"), {
    data,
    ...(status !== undefined && { meta: { response: { status } } })
  })

// The size is told by the service's code or by the HTTP status. The last row has 413 only in its
// message, which must not count.
it.each([
  { means: "the service's own code", error: call({ code: "PAYLOAD_TOO_LARGE" }), isTooLarge: true },
  { means: "a proxy before it", error: call(undefined, 413), isTooLarge: true },
  { means: "another refusal", error: call({ code: "CONFLICT" }, 409), isTooLarge: false },
  { means: "the file store", error: upload(413), isTooLarge: true },
  { means: "a store that is away", error: upload(503), isTooLarge: false },
  { means: "anything else", error: new Error("413"), isTooLarge: false }
])("$means: too large is $isTooLarge", ({ error, isTooLarge }) => {
  expect(isTooLargeSaveError(error)).toBe(isTooLarge)
})
