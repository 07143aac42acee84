/*
 * Checks how the composer's data becomes a message, from chips, files and annotations to toolsets,
 * and how an edited text replaces a sent one. Small builders make the chips, files and inputs,
 * with defaults under which everything is allowed, so each case names only what differs. The tests
 * run the real encoder and toolset code together through the payload functions, without mocks.
 */
import { expect, it } from "vitest"
import type { UserContentInput } from "#shared/service/code/content.ts"
import {
  buildUploadedLocalFile,
  type EditorContent,
  type LocalFile,
  type SlashNodeAttrs,
  type UploadReference
} from "../../../talk/composer/index.ts"
import {
  getCodeMessagePayloadFromFormData,
  getInitialSessionPayloadFromFormData,
  type CodeMessageData,
  type PayloadInput
} from "./codeMessagePayload.ts"
import { replaceUserMessageEditableContent } from "./editedContent.ts"
import { getAttachmentsFromFormData } from "./messageFiles.ts"

const text = (content: string) => ({ type: "text" as const, content })
/**
 * The given attributes are spread last and override the blanks, so a chip has an empty value,
 * label and id unless a test sets them.
 */
const chip = (subType: string, attrs: Partial<SlashNodeAttrs>): EditorContent[number] => ({
  type: "slash",
  content: {
    slashType: "text-tag",
    selectedValue: "",
    selectedLabel: "",
    selectedDescription: "",
    subType,
    icon: "",
    iconUrl: "",
    componentName: "",
    skillId: "",
    ...attrs
  }
})
const skill = chip("skill", { selectedLabel: "review", skillId: "s1" })
/**
 * Blanks instead of "", so that the case fails if the id is no longer trimmed before the check.
 */
const namelessSkill = chip("skill", { selectedLabel: "review", skillId: "  " })
/**
 * The blanks around the value must be gone before it can match the dbName "tracker" further down.
 */
const tracker = chip("connection", { selectedValue: " tracker ", selectedLabel: "Tracker" })
const aFile = (reference: UploadReference): LocalFile =>
  buildUploadedLocalFile({
    localAttachmentId: "a",
    type: "image",
    name: "plan.png",
    mimeType: "image/png",
    size: 9,
    b64Data: "",
    reference,
    preview: { type: "browser_read_url", url: "blob:plan" }
  })
const plan = aFile({ referenceType: "ressource_id", ressource_id: "f1" })
/**
 * The same file as plan except for its upload state, so a different outcome can only come from
 * that state.
 */
const uploading: LocalFile = { ...plan, upload: { status: "uploading", progress: 3 } }
const attachment = { type: "resource_id", subType: "attachment", id: "f1" }

/**
 * Skill access has its own default, and the rest of the second argument overrides the two flags,
 * which are true otherwise.
 */
const payloadOf = (
  data: Partial<CodeMessageData>,
  { skillAccess = "allowed", ...place }: Partial<Omit<PayloadInput, "data">> = {}
): PayloadInput => ({
  data: { message: [], files: [], annotations: [], connectors: [], ...data },
  canUseConnectorReferences: true,
  canUseFileUpload: true,
  skillAccess,
  ...place
})

it.each<{
  when: string
  input: PayloadInput
  result: unknown
}>([
  {
    when: "it says something, with a remark and a file",
    input: payloadOf({
      message: [text("Look "), skill, chip("host_skill", { selectedLabel: "tidy" })],
      annotations: [{ id: "n", comment: "why?" }],
      files: [plan]
    }),
    result: [
      { type: "annotation", comment: "why?" },
      { type: "text", text: "Look " },
      { type: "resource_id", subType: "skill", id: "s1", name: "review" },
      { type: "text", text: "/tidy" },
      attachment
    ]
  },
  { when: "only blanks", input: payloadOf({ message: [text(" \n")] }), result: "empty" },
  { when: "only a connector", input: payloadOf({ message: [tracker] }), result: "empty" },
  { when: "only a file", input: payloadOf({ files: [plan] }), result: [attachment] },
  {
    when: "a skill while a turn runs here",
    input: payloadOf({ message: [skill] }, { skillAccess: "busy_local" }),
    result: { type: "skills_busy_local" }
  },
  {
    when: "a skill where there are none",
    input: payloadOf({ message: [skill] }, { skillAccess: "disabled" }),
    result: { type: "skills_disabled" }
  },
  {
    when: "a skill that is gone",
    input: payloadOf({ message: [namelessSkill] }, { skillAccess: "disabled" }),
    result: { type: "missing_skill_id", label: "review" }
  },
  {
    when: "files where none are taken",
    input: payloadOf({ message: [text("Hi")], files: [uploading] }, { canUseFileUpload: false }),
    result: [{ type: "text", text: "Hi" }]
  }
])("makes a message of what the composer holds: $when", ({ input, result }) => {
  const payload = getCodeMessagePayloadFromFormData(input)
  const { status } = payload
  // A valid payload is compared by its content, an invalid one by its error, and an empty one by
  // the status itself.
  const shown = { valid: () => payload.status === "valid" && payload.value.content }
  expect(
    status === "valid" ? shown.valid() : status === "invalid" ? payload.error : status
  ).toEqual(result)
})

/**
 * Returns a function, because toThrow has to make the call itself to catch the error.
 */
const send = (file: LocalFile) => () =>
  getCodeMessagePayloadFromFormData(payloadOf({ files: [file] }))
it("never sends a message without its files", () => {
  expect(send(uploading)).toThrow("still in progress")
  // A storage_url has no message file form: it is uploaded, yet the conversion gives null and the
  // payload throws.
  const stored = aFile({ referenceType: "storage_url", storageUrl: "https://files/plan" })
  expect(send(stored)).toThrow("requires a message file reference")
  // Previews leave out what the payload throws on. Of these three files only plan has finished its
  // upload and has a usable reference.
  const previews = getAttachmentsFromFormData({
    data: { files: [stored, uploading, plan] },
    canUseFileUpload: true
  })
  expect(previews.map(({ resourceId, uri }) => [resourceId, uri])).toEqual([["f1", "blob:plan"]])
})

it("gives a new session each connector once, by mention only where the text can't refer to it", () => {
  // The connector is known by two names here, "t1" and "tracker", and the first mention uses the
  // second of them.
  const data = {
    message: [text("Ask "), tracker, chip("connection", { selectedValue: "mail" })],
    connectors: [{ id: "t1", dbName: "tracker" }]
  }
  const toolsetsOf = (canUseConnectorReferences: boolean) => {
    const payload = getInitialSessionPayloadFromFormData(
      payloadOf(data, { canUseConnectorReferences })
    )
    return payload.status === "valid" && payload.value.toolsets.map(({ id }) => id)
  }
  // The mention " tracker " is trimmed and found as the dbName of t1, so it adds nothing, while
  // "mail" is not selected and comes after t1.
  expect(toolsetsOf(false)).toEqual(["t1", "mail"])
  // With references the mentions are not collected, so "mail" is absent and only the selected
  // connector is left.
  expect(toolsetsOf(true)).toEqual(["t1"])
})

const words = (said: string): UserContentInput => ({ type: "text", text: said })
const file = attachment as UserContentInput
// In the first case the place is 1: the file before it stays, "c" goes in, and "b" is dropped
// behind it. In the last there is nothing editable, findIndex gives -1, and Math.max makes that 0,
// so the words come first.
it.each([
  { current: [file, words("a"), words("b")], result: [file, words("c")] },
  { current: [words("a"), file, words("b")], result: [words("c"), file] },
  { current: [file], result: [words("c"), file] }
])("puts new words in the place of the old ones", ({ current, result }) => {
  // The edited content holds the file as well, but only its words are taken, so the file appears
  // once in each result.
  expect(replaceUserMessageEditableContent(current, [words("c"), file])).toEqual(result)
})
