/*
 * Checks the steps between the composer and a sent request: turning input into a payload, choosing
 * features, naming files, writing down a meeting's transcript, and keeping versions and unsent
 * requests in order. Small builders at the top give complete records, and a case passes in just
 * the fields it is about. The cases hand in plain values and compare what comes back, except the
 * last table: it works on the shared `unsentChatRequests` map and has to empty it before each row.
 */
import { describe, expect, it } from "vitest"
import { type ChatMessage, getMessagesActiveBranch } from "#shared/records/chat/index.ts"
import { aMessage, someTurns } from "../../../../shared/records/chat/fixtures/aMessage.ts"
import type { AnswerMode, ChatInputData, ChatInputFile } from "../../composer/index.ts"
import { ChatRequestError } from "../errors/ChatRequestError.ts"
import { rememberUnsentChatRequest, unsentChatRequests } from "../outbox/unsentChatRequests.ts"
import { addEditedVersion } from "./addEditedVersion.ts"
import {
  applyModeToFeatures,
  convertChatInputToSubmitPayload
} from "./convertChatInputToSubmitPayload.ts"
import { getDisabledFeatures } from "./getDisabledFeatures.ts"
import { mergeServerMessages } from "./mergeServerMessages.ts"
import {
  addProxyToFileUrlIfEnabled,
  getStorageUrlFromBrowserReadUrl,
  toOskaWorkMessageFiles,
  toOskaWorkOptimisticMessageFiles
} from "./messageFiles.ts"
import { serializeLiveMeetingTranscript } from "./serializeLiveMeetingTranscript.ts"

/**
 * A tag as it stands among the chunks of a message. The cases vary its kind and its value; the
 * other fields only complete the shape.
 */
const chip = (subType: string, selectedValue: string) => ({
  type: "slash" as const,
  content: {
    slashType: "text-tag",
    selectedValue,
    selectedLabel: "Label",
    selectedDescription: "",
    subType,
    icon: "",
    iconUrl: "",
    componentName: "",
    skillId: ""
  }
})

/**
 * `fields` is spread last, so it wins over the defaults. The cast lets a case turn the file into a
 * library document or give it an upload state without spelling out the whole type. Unless a case
 * says otherwise, the file has local data and no `upload`.
 */
const aFile = (fields: object): ChatInputFile =>
  ({
    is: "local-file",
    localAttachmentId: "1",
    type: "image",
    name: "a.png",
    mimeType: "",
    size: 1,
    b64Data: "data:image/png;base64,AA",
    ...fields
  }) as ChatInputFile

/**
 * Each index starts one hour after the one before: segment 1 starts at 3600 seconds and is printed
 * as `1:00:00`.
 */
const segment = (segmentIndex: number, speakerKey: string, text: string) => ({
  segmentIndex,
  startTime: segmentIndex * 3600,
  speakerKey,
  text
})

/**
 * One line for each message, so that a failing comparison reads easily. `join` writes `null` as
 * nothing, which is why a message without a next version ends in a space.
 */
const versions = (items: readonly ChatMessage[]) =>
  items.map(({ id, version, status, versionCount, nextVersion }) =>
    [id, version, status, versionCount, nextVersion].join(" ")
  )

const anInput = (fields: Partial<ChatInputData> = {}): ChatInputData => ({
  message: [{ type: "text", content: "Hello" }],
  files: [],
  quote: null,
  reviewComments: [],
  transcriptionsMetadata: undefined,
  agent: null,
  connectors: [],
  libraries: [],
  tools: {},
  mode: "fast",
  modelConfig: null,
  ...fields
})

it("sends what stands in the composer, each connector and library once", () => {
  const payload = convertChatInputToSubmitPayload(
    anInput({
      message: [
        { type: "text", content: "Hello" },
        chip("connection", "mail"),
        chip("connection", " "),
        chip("library", "recipes")
      ],
      agent: { is: "kelmor-agent", id: "7" },
      connectors: [{ id: "mail" }, { id: "calendar" }],
      libraries: [{ id: "recipes" }],
      tools: { websearch: true, imagegen: false }
    }),
    { productType: "chat" }
  )
  // `mail` and `recipes` each stand in a tag and in their list, yet come out once. The tag with a
  // blank value gives no integration but stays a chunk of the message, so `inputValue` still has
  // four entries. A tool that is switched off is left out, and this kind of agent goes to
  // `agentsApiAgentId` while `agentId` stays null.
  expect(payload).toMatchObject({
    value: { inputValue: [{ type: "text", text: "Hello" }, {}, {}, {}] },
    agentId: null,
    agentsApiAgentId: "7",
    features: ["websearch"],
    integrations: ["mail", "calendar"],
    libraries: ["recipes"]
  })
  // Without a quote the key itself is missing. `toMatchObject` overlooks extra keys, so this needs
  // its own check.
  expect("quotedContent" in payload.value).toBe(false)
})

const all = ["reasoning", "websearch", "deep-research", "agentic-fast"]
// The rows start from the same list. `agentic-harness` is not in it, so work adds it by itself;
// `deep-research` falls away in all four. `reasoning` is left only for chat that thinks, where it
// comes after `websearch` although the list has it first: `toEqual` checks the order too.
it.each<{ productType: "work" | "chat"; mode: AnswerMode; features: readonly string[] }>([
  { productType: "work", mode: "fast", features: ["websearch", "agentic-fast", "agentic-harness"] },
  { productType: "work", mode: "think", features: ["websearch", "agentic-harness"] },
  { productType: "chat", mode: "fast", features: ["websearch"] },
  { productType: "chat", mode: "think", features: ["websearch", "reasoning"] }
])("asks for the features of a mode: $productType, $mode", ({ features, ...context }) => {
  expect(applyModeToFeatures(all, context)).toEqual(features)
})

const own = { chatId: "1", metadata: { hasPastedText: false } }
// Memory inference stays on only when the metadata belongs to this very chat and reports no pasted
// text. Metadata of another chat, or none, says nothing about this one and switches it off.
it.each([
  { chatInitMetadata: own, chatId: "1", disabled: [] },
  { chatInitMetadata: own, chatId: "2", disabled: ["memory-inference"] },
  { chatInitMetadata: null, chatId: "1", disabled: ["memory-inference"] },
  {
    chatInitMetadata: { ...own, metadata: { hasPastedText: true } },
    chatId: "1",
    disabled: ["memory-inference"]
  }
])("learns only from what the user wrote: $chatInitMetadata", ({ disabled, ...chat }) => {
  expect(getDisabledFeatures(chat)).toEqual(disabled)
})

describe("files", () => {
  const stored = (storageUrl: string) =>
    aFile({
      upload: { status: "uploaded", reference: { referenceType: "storage_url", storageUrl } }
    })
  const document = aFile({ is: "library-document", id: "7", library_id: "3" })

  it("are named to the service by where they are", () => {
    const files = [
      document,
      stored("https://files/a.png"),
      stored("https://oska/api/work/attachments/a%2F1/download?x=1")
    ]
    // A library document goes by its two ids and a plain storage address as it is. An attachment
    // address is reduced to the id in its path, decoded and without the query: `a%2F1` becomes
    // `a/1`.
    expect(toOskaWorkMessageFiles(files)).toEqual([
      { type: "image", name: "a.png", libraryId: "3", libraryDocumentId: "7" },
      { type: "image", name: "a.png", url: "https://files/a.png" },
      { type: "image", name: "a.png", attachmentId: "a/1" }
    ])
  })

  it.each([
    { upload: { status: "uploading", progress: 1 }, says: "not uploaded" },
    {
      upload: { status: "uploaded", reference: { referenceType: "message_file" } },
      says: "Cannot submit message_file attachment to Wendle message API"
    }
  ])("that are not there yet send nothing: $says", ({ upload, says }) => {
    // The call is wrapped in a function so that `expect` can catch the error. The second row shows
    // that being uploaded is not enough: the kind of reference counts too.
    expect(() => toOskaWorkMessageFiles([aFile({ upload })])).toThrow(says)
  })

  it("show at once what the page can show of them", () => {
    const files = [
      document,
      stored("https://x"),
      aFile({ upload: { status: "uploading" }, b64Data: "" })
    ]
    // Two entries for three files: the library document has no address to show, the stored file
    // shows its local data rather than its storage address, and the last one, still uploading and
    // without data, is left out.
    expect(toOskaWorkOptimisticMessageFiles(files).map(({ url }) => url)).toEqual([
      "",
      "data:image/png;base64,AA"
    ])
  })

  it("come through the app's origin once", () => {
    // An address that already goes through the proxy is recognised and returned unchanged, so
    // repeated calls cannot nest it, and the storage address can be read back from it. A data URL
    // keeps its scheme.
    const proxied = addProxyToFileUrlIfEnabled("https://files/a.png", true)
    expect(proxied).not.toBe("https://files/a.png")
    expect(addProxyToFileUrlIfEnabled(proxied, true)).toBe(proxied)
    expect(getStorageUrlFromBrowserReadUrl(proxied)).toBe("https://files/a.png")
    expect(addProxyToFileUrlIfEnabled("data:image/png;base64,AA", true)).toMatch(/^data:/)
  })
})

it("tells a meeting's latest words in their order", () => {
  // The later segment comes first in the list, and the earlier one alone fills the whole limit, so
  // both sorting and cutting must work.
  const segments = [segment(1, "speaker_2", "Bye"), segment(0, "audio_in", "x".repeat(200_000))]
  const names = new Map([["speaker_2", "Nora"]])
  const transcript = serializeLiveMeetingTranscript({ meetingId: "1", segments }, names)
  expect(transcript).toMatchObject({
    coveredThroughSeconds: 3600,
    segmentCount: 2,
    hasDiarizedSpeakers: true
  })
  // The last line takes 19 characters and its line break one, which leaves 199,980 for the `x`s.
  // The first line loses its time and speaker, because the cut is made from the front.
  expect(transcript.transcriptMarkdown).toHaveLength(200_000)
  expect(transcript.transcriptMarkdown.endsWith("x\n[1:00:00] Nora: Bye")).toBe(true)
})

describe("versions", () => {
  const [question, answer] = someTurns(1) as [ChatMessage, ChatMessage]

  it("shows an edited question in place of the old one", () => {
    const edited = { content: "new", contentChunks: null, files: [], model: null }
    const list = addEditedVersion({ ...edited, replaced: question })({ items: [question, answer] })
    // The new version is appended and the old one stays in the list as inactive. Both now count
    // two versions, and the old one points to 2 as the next. The answer is not touched.
    expect(versions(list?.items ?? [])).toEqual([
      "question 0 1 inactive 2 2",
      "answer 0 1 active 1 ",
      "question 0 2 active 2 "
    ])
    expect(list?.items.at(-1)).toMatchObject({ content: "new", model: "default" })
    // A question that the list does not hold cannot be replaced, so the list comes back as it was.
    const unknown = { ...edited, replaced: { id: "other", version: 1 } }
    expect(addEditedVersion(unknown)({ items: [question] })).toEqual({ items: [question] })
  })

  it("takes the service's messages, and shows one version of each", () => {
    // A message that neither list of the service contains. It hangs on the first answer.
    const local = aMessage({ id: "local", turn: 1, parentId: "answer 0", parentVersion: 1 })
    const edited = { ...question, version: 2 }
    const reply = { ...answer, id: "reply", parentVersion: 2 }
    const merged = mergeServerMessages(
      { items: [question, answer, local] },
      { items: [edited, reply] }
    )
    expect(getMessagesActiveBranch(merged.items)).toEqual([edited, reply])
    // Back to the older version, while the page still shows the newer one.
    const back = mergeServerMessages(merged, { items: [question, answer] })
    // `local` shows up again with the answer it hangs on. So the merge had kept it, and it was
    // merely outside the active branch while version 2 was shown.
    expect(getMessagesActiveBranch(back.items)).toEqual([question, answer, local])
  })
})

// `undefined` is what the lookup gives when no entry exists, while `null` is an entry kept without
// an HTTP failure, as when no answer came at all. `toBe` tells the two apart.
it.each([
  { mode: "append", answer: undefined, httpFailure: null },
  { mode: "retry", answer: undefined, httpFailure: null },
  { mode: "append", answer: { httpCode: 502 }, httpFailure: "gateway" },
  { mode: "append", answer: { httpCode: 500, internalCode: 1 }, httpFailure: "server" },
  { mode: "append", answer: { httpCode: 429 }, httpFailure: undefined },
  { mode: "edit", answer: { httpCode: 500 }, httpFailure: undefined }
])("remembers what may go out later: $mode after $answer", ({ mode, answer, httpFailure }) => {
  // The map outlives a row: an entry left by the row before would be found under the same key.
  unsentChatRequests.clear()
  const input = { request: { mode }, files: [] } as never
  const error = answer && new ChatRequestError({ category: "server_error", ...answer })
  rememberUnsentChatRequest("chat", input, error)
  expect(unsentChatRequests.get("chat")?.httpFailure).toBe(httpFailure)
})
