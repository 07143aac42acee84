/*
 * Checks the projects client against a bots service that is started for the test, and the feed and
 * the refreshing of copies without one. `open` joins a service, a client and an array of the
 * events heard; a test then compares what a call returns, what a later read returns and which
 * events came. The last two tests drive `ProjectsFeed` and `invalidateFor` by hand. A started
 * service is held with `await using`, which closes it also when an expectation fails.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it, vi } from "vitest"
import { startBots } from "../../../../stand-ins/cloud/bots/fixtures/startBots.ts"
import { firstPeople } from "../../../../stand-ins/cloud/people/People.ts"
import type { OskaRowCopy } from "../../faces/index.ts"
import { createDadiVudTRPCClient, type DadiVudClient } from "../../procedures/index.ts"
import { personOf } from "../room/actors.ts"
import { newMessageId } from "../room/posts.ts"
import { HERE_TOKEN, mentionToken } from "../room/roomText.ts"
import { createBffProjectsClient, type ProjectsClientCopy } from "./createBffProjectsClient.ts"
import { invalidateFor, liveScreens } from "./invalidateFor.ts"
import { FULL_TICK_EVERY, ProjectsFeed, type ProjectsEvent } from "./ProjectsFeed.ts"
import { projectsKeys } from "./projectsKeys.ts"

const [nora, idris] = firstPeople
/**
 * Every row text answers with its own name, so `rows.anything()` gives "anything". No text has to
 * be listed here, and one that turns up in a result shows which it was.
 */
const copy: ProjectsClientCopy = {
  rows: new Proxy({}, { get: (_, name) => () => name }) as OskaRowCopy,
  someone: "someone",
  leadName: "Lead",
  newProject: "New project"
}

const ignore = (): void => {}

/**
 * Nora looks on unless another person is given. Passing the `data` of a service that already runs
 * lets a second person meet what the first has done.
 */
async function open(person = nora, data?: Parameters<typeof startBots>[1]) {
  const service = await startBots(person.id, data)
  const options = {
    service: createDadiVudTRPCClient(service.url),
    viewer: personOf(person.id, person.name),
    searchPeople: async () => [personOf(person.id, person.name), personOf("jona", "Jóna Berg")],
    copy,
    schedule: {
      // Time is the service's clock, and `every` never runs what it is given, so no beat gets
      // among the events that a test compares.
      now: () => service.clock.now(),
      every: () => ignore,
      visible: () => true
    }
  }
  const client = createBffProjectsClient(options)
  const events: ProjectsEvent[] = []
  client.subscribe((event) => events.push(event))
  return {
    service,
    options,
    client,
    events,
    [Symbol.asyncDispose]: () => service[Symbol.asyncDispose]()
  }
}

it("makes one project of two tries, named after its sentence", async () => {
  await using here = await open()
  const { client } = here
  const before = (await client.listProjects()).length
  const text = `Paint the boats with ${mentionToken({ kind: "person", id: idris.id })}. Soon.`
  // Both ids are made once, outside the calls: they make the second call a repeat of the first.
  // The blank name leaves the naming to the text, and "nobody" is an id that can't be added.
  const input = {
    text,
    name: "  ",
    memberIds: [nora.id, idris.id, "nobody"],
    projectId: newMessageId(),
    messageId: newMessageId()
  }
  const first = await client.createProject(input)
  expect(await client.createProject(input)).toEqual(first)
  expect(first).toMatchObject({
    projectId: input.projectId,
    messageId: input.messageId,
    notAdded: [{ id: "nobody" }]
  })
  const projects = await client.listProjects()
  expect(projects.length).toBe(before + 1)
  const made = projects.find(({ id }) => id === input.projectId)!
  expect(made.name).toBe("Paint the boats")
  expect(made.members.map(({ person }) => person.id)).toEqual([nora.id, idris.id])
  const { messages } = await client.getRoom(made.id)
  expect(messages).toMatchObject([{ id: input.messageId, text, delivery: "sent" }])
})

it("calls people and bots by their addresses, and nobody by what was only typed", async () => {
  await using here = await open()
  const { client, events } = here
  await client.listMyKivets()
  const [project] = await client.listProjects()
  const bot = mentionToken({ kind: "kivet", ownerId: nora.id, id: "post" })
  const text = `${bot} and ${mentionToken({ kind: "person", id: idris.id })}: <~!here> @nobody ${HERE_TOKEN}`
  // Emptied in place, because the listener goes on pushing into this same array. `toMatchObject`
  // also compares the length of an array, so an event left from the reads above would fail the
  // check below.
  events.length = 0
  const post = await client.post(project!.id, { parentId: null, text })
  expect(post.text).toBe(text)
  const message = (await client.getRoom(project!.id)).messages.at(-1)
  expect(message).toEqual(post)
  expect(events).toMatchObject([{ type: "room" }, { type: "project" }])
  const { members } = await client.getProject(project!.id)
  expect(members[0]!.kivets.map(({ id }) => id)).toContain("post")
})

it("counts an answer once, and says who was faster", async () => {
  await using here = await open()
  const { client, service } = here
  const [ask] = await client.listInbox(null)
  const answer = { choiceId: "Borrow", text: null }
  const answered = await client.answer(ask!, answer)
  expect(answered).toMatchObject({
    status: "answered",
    answer: { by: nora.id, choiceId: "Borrow" }
  })
  expect(await client.answer(ask!, answer)).toEqual(answered)
  // Idris works on Nora's data, so his "Buy" meets a question that is already answered with
  // "Borrow". It is refused, and he then reads Nora's answer.
  await using other = await open(idris, service.data)
  await expect(other.client.answer(ask!, { choiceId: "Buy", text: null })).rejects.toThrow()
  expect(await other.client.listInbox(ask!.projectId)).toEqual([answered])
})

it("shows what can be read beside a question that is damaged", async () => {
  await using here = await open()
  const { projectInbox } = createDadiVudTRPCClient(here.service.url)
  const { asks } = await projectInbox.list.query({ projectId: null })
  // One has a time that can't be read, the other has nothing but an id. They come first, so a
  // reader that stopped at the first bad question would show none of the good ones.
  const damaged = [{ ...asks[0]!, createdAt: "soon" }, { askId: "x" }]
  const service = {
    projectInbox: { list: { query: async () => ({ asks: [...damaged, ...asks] }) } }
  } as unknown as DadiVudClient
  const client = createBffProjectsClient({ ...here.options, service })
  expect((await client.listInbox(null)).map(({ id }) => id)).toEqual(asks.map(({ askId }) => askId))
})

it("finds whom somebody has met before the others, and never themselves", async () => {
  await using here = await open()
  const { client } = here
  expect(await client.searchPeople("")).toEqual([])
  await client.listProjects()
  const idsOf = async (query: string) => (await client.searchPeople(query)).map(({ id }) => id)
  expect(await idsOf("")).toEqual([idris.id])
  // The directory gives Nora and Jóna whatever is asked. Idris comes first as somebody met, Nora
  // is left out as the viewer, and Jóna follows.
  expect(await idsOf("idr")).toEqual([idris.id, "jona"])
  expect(await idsOf("JONA ")).toEqual(["jona"])
})

it("reads the latest text of a file, and no other project's", async () => {
  await using here = await open()
  const { client } = here
  const [project, other] = await client.listProjects()
  const { messages } = await client.getRoom(project!.id)
  const post = messages.find(({ files }) => files.length > 0)!
  const [file] = post.files
  expect(file).toMatchObject({ name: "berths.md", path: "berths.md" })
  const { content } = await client.readRoomFile(project!.id, post.id, file!.uri)
  expect(content).toContain("# Berths")
  await expect(client.readRoomFile(other!.id, post.id, file!.uri)).rejects.toThrow(
    `Message ${post.id} is not in project ${other!.id}.`
  )
})

it("tells of the time once for all who listen, and only while the page is seen", () => {
  const page = { beat: ignore, show: ignore, isVisible: true }
  const stop = vi.fn()
  const feed = new ProjectsFeed({
    now: () => 0,
    every(_, run) {
      page.beat = run
      return stop
    },
    visible: () => page.isVisible,
    onVisible(run) {
      page.show = run
      return ignore
    }
  })
  const heard: ProjectsEvent[] = []
  const leave = [feed.subscribe((event) => heard.push(event)), feed.subscribe(ignore)]
  // The last of these beats is a full one. The beat while hidden adds nothing, and `show` adds
  // another full one: `FULL_TICK_EVERY` + 1 events in all.
  for (let count = 0; count < FULL_TICK_EVERY; count += 1) page.beat()
  page.isVisible = false
  page.beat()
  page.show()
  expect(heard.map((event) => event.type === "tick" && event.full)).toEqual([
    ...Array<boolean>(FULL_TICK_EVERY - 1).fill(false),
    true,
    true
  ])
  leave[0]!()
  expect(stop).not.toHaveBeenCalled()
  leave[1]!()
  expect(stop).toHaveBeenCalledOnce()
})

it("reads again once what several events are about", async () => {
  const queryClient = new QueryClient()
  const invalidate = vi.spyOn(queryClient, "invalidateQueries")
  liveScreens.set(queryClient, new Set([{ kind: "project", projectId: "p" }]))
  // This short tick asks only for the room, and not because of a change. The ten events after it
  // ask for the project and the list because of one. Eleven events thus come to three calls, in
  // the order in which their keys first came.
  invalidateFor(queryClient, { type: "tick", full: false })
  for (let count = 0; count < 10; count += 1) {
    invalidateFor(queryClient, { type: "project", projectId: "p" })
  }
  // The batch was queued as a microtask before this await, so it has run by the time the test goes
  // on.
  await Promise.resolve()
  expect(invalidate.mock.calls.map(([filters, options]) => [filters?.queryKey, options])).toEqual([
    [projectsKeys.room("p"), { cancelRefetch: false }],
    [projectsKeys.project("p"), { cancelRefetch: true }],
    [projectsKeys.projects(), { cancelRefetch: true }]
  ])
})
