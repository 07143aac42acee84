/*
 * Shows the composer in five states for the design gallery: empty, filled, during an answer, with
 * suggested answers, and in a narrow column. Each example renders the real ChatInput with fixed
 * values, and the callbacks do nothing, so the gallery needs no running chat. The default export
 * gives the examples their titles.
 */
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import type { ChatInputFile } from "../input-data/ChatInputFile.ts"
import { ChatInputModeDropdown } from "../model-controls/ChatInputModeDropdown.tsx"
import { WorkModelControl } from "../model-controls/WorkModelControl.tsx"
import { ChatInput } from "./ChatInput.tsx"

const take = () => true
const doNothing = () => {}

/**
 * Without a progress the file counts as uploaded. The check is against undefined, so a progress of
 * 0 would still mean uploading. The name doubles as the id, so files within one example need
 * different names.
 */
const file = (name: string, type: string, size: number, progress?: number): ChatInputFile => ({
  is: "local-file",
  localAttachmentId: name,
  type,
  name,
  size,
  mimeType: "",
  b64Data: "",
  upload:
    progress === undefined
      ? {
          status: "uploaded",
          reference: { referenceType: "storage_url", storageUrl: `https://files/${name}` }
        }
      : { status: "uploading", progress }
})

/**
 * Shared by the filled and the narrow example, so that both show the same model control.
 */
const configs = [
  { model_alias: "large", model_display_name: "Oska Large", reasoning_effort: "high" },
  { model_alias: "small", model_display_name: "Oska Small", reasoning_effort: "low" }
]

const text = (content: string) => [{ type: "text" as const, content }]

function Empty() {
  return <ChatInput onSubmit={take} onFiles={doNothing} controls={<ChatInputModeDropdown />} />
}

/**
 * Neither file is given a progress, so both are uploaded and the message could be sent.
 */
function Full() {
  return (
    <ChatInput
      controls={<WorkModelControl configs={configs} />}
      onSubmit={take}
      onFiles={doNothing}
      defaultValues={{
        message: text("Do the same for the ripening room. Its log is attached"),
        files: [
          file("ripening-room.csv", "spreadsheet", 212_000),
          file("floor-plan.png", "image", 1_400_000)
        ]
      }}
    />
  )
}

/**
 * Has a quote but no text, which shows the quote block and the answering state together.
 */
function Answering() {
  return (
    <ChatInput
      isGenerating
      onSubmit={take}
      onFiles={doNothing}
      onStopGenerating={doNothing}
      defaultValues={{ quote: "Keep the door shut. Each opening costs about 25 minutes." }}
    />
  )
}

/**
 * The message is one word without a break and the file name is nearly as long, so anything that
 * fails to wrap or shorten shows up in this width. The file stands at 40, still uploading, which
 * also keeps the send button off.
 */
function Narrow() {
  return (
    <div className="w-80">
      <ChatInput
        controls={<WorkModelControl configs={configs} />}
        onSubmit={take}
        onFiles={doNothing}
        defaultValues={{
          message: text(
            "Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"
          ),
          files: [
            file(
              "Donaudampfschifffahrtselektrizitätenhauptbetriebswerk.pdf",
              "document",
              9_300_000,
              40
            )
          ]
        }}
      />
    </div>
  )
}

function Question() {
  // The label is also the id, so two choices of one question must not share a label.
  const choice = (label: string, description: string) => ({
    id: label,
    label,
    description,
    onSelect: doNothing
  })
  return (
    <ChatInput
      onSubmit={take}
      placeholder="Or write another answer"
      suggestions={{
        label: "Which room?",
        armingKey: "room",
        canSelect: true,
        choices: [
          { ...choice("The cold room", "2 °C, 14 shelves"), isRecommended: true },
          choice("The ripening room", "11 °C, 60 shelves")
        ],
        actions: [{ id: "skip", label: "Skip this question", onSelect: doNothing }]
      }}
    />
  )
}

/**
 * The keys serve as titles. "satisfies" checks the shape without widening the type of the object.
 */
export default {
  title: "Composer",
  examples: {
    Empty,
    Full,
    "While an answer is written": Answering,
    "With suggested answers": Question,
    Narrow
  }
} satisfies GallerySection
