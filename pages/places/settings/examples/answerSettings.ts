/*
 * Imitates the service for the settings, so that pages can read and change them in tests and
 * examples. The values live in variables of one `answerSettings` call: a save replaces them, and
 * the matching read gives the new ones from then on. Another call starts again from the defaults.
 * With `refuses` the reads still answer, but the handlers wrapped in `saving` throw.
 */
import type {
  AnswerStyle,
  ChatSettingChange,
  ChatSettings,
  PersonalizationInstructions,
  PreviewRequest
} from "#shared/service/personalization.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"

/**
 * The record type makes a preset without a text a type error. The thorough text has bold words, a
 * list, a rule and a table, so its preview needs more of Markdown than the others. The preview
 * adds a custom style after a blank line and leaves it out if it is empty.
 */
const answers: Readonly<Record<AnswerStyle["preset"], string>> = {
  default: "About a week in the refrigerator, at 4 °C.",
  concise: "A week, at 4 °C.",
  friendly: "Good news: you have about a week to enjoy it!",
  thorough: `**About a week**, if three things are right:

1. **Temperature.** 4 °C or less. At 8 °C it keeps two days.
2. **Wrapping.** Paper lets moisture out. Under foil the rind gets wet and bitter.
3. **Knife.** A clean one for each cheese, or the mould of one moves to the next.

---

| Shelf | Days |
| --- | ---: |
| Bottom | 7 |
| Door | 3 |`
}

/** A service that keeps the settings of conversations. Gives the calls, in their order. */
export function answerSettings({ refuses = false } = {}): readonly string[] {
  let instructions: PersonalizationInstructions = { type: "global", preset: "default" }
  let chatSettings: ChatSettings = {
    flashAnswers: false,
    memories: true,
    knowledge: true,
    localisation: true
  }
  let training = { isAllowed: true }
  let vocabulary: readonly string[] = []
  let telemetry = { otel_instrumentation_enabled: false }
  const saving =
    <Input>(save: (input: Input) => void) =>
    (input: Input) => {
      // Thrown before `save` runs, so a refused change leaves the stored value as it was and the
      // next read gives the old one.
      if (refuses) throw new Error("Refused")
      save(input)
    }
  // Made once, so the answers to `user.session` all rest on the same session.
  const session = aSession()
  return answerService({
    "user.session": () => ({ ...session, user: { ...session.user, country: "NO" } }),
    "client.env": () => aClientEnv(),
    "settings.get": () => ({
      appName: { value: null },
      customLogo: { value: null },
      chatTabEnabled: { value: false },
      codeTabEnabled: { value: true },
      workTabEnabled: { value: true },
      workAccessEnabled: { value: true },
      chatToolMemoriesEnabled: { value: true },
      knowledgeBaseEnabled: { value: false },
      oskaCodeLocalEnabled: { value: false },
      oskaWorkLocalFolderEnabled: { value: false }
    }),
    "chatWork.isMigrated": () => false,
    "permission.check": () => true,
    "personalization.instructions": () => instructions,
    "personalization.saveInstructions": saving((next: PersonalizationInstructions) => {
      instructions = next
    }),
    "personalization.preview": ({ style: { preset, custom }, sample }: PreviewRequest) => ({
      prompt: sample % 2 ? "And an open hard cheese?" : "How long does an open soft cheese keep?",
      answer: [answers[preset], custom].filter(Boolean).join("\n\n")
    }),
    "personalization.chatSettings": () => chatSettings,
    "personalization.changeChatSetting": saving(({ setting, isOn }: ChatSettingChange) => {
      // Only the named setting changes: `{ setting: "memories", isOn: false }` leaves the other
      // three alone. The object is a new one, so an answer given earlier doesn't change
      // afterwards.
      chatSettings = { ...chatSettings, [setting]: isOn }
    }),
    "user.trainingUse": () => training,
    "user.setTrainingUse": saving((use: typeof training) => {
      training = use
    }),
    "user.getDictationVocabulary": () => vocabulary,
    "user.setDictationVocabulary": saving((words: readonly string[]) => {
      vocabulary = words
    }),
    "workspace.settings": () => telemetry,
    "workspace.changeSettings": saving(({ settings }: { settings: typeof telemetry }) => {
      // Takes the place of the whole object, unlike the chat settings above, so a caller has to
      // send all fields.
      telemetry = settings
    })
  })
}
