/*
 * Finds the scene for a message and builds the question that it gets. What came with the message
 * outranks its words, and the words outrank the previous scene.
 */
import { usualWishes } from "../../chats/wishes.ts"
import type { ConnectorUse } from "../../connectors/ConnectorTools.ts"
import type { Passage } from "../../libraries/findPassages.ts"
import type { MeetingWords } from "../../meetings/readMeetingWords.ts"
import { connectors } from "./connectors.ts"
import { libraries } from "./libraries.ts"
import { meeting as meetingScene } from "./meeting.ts"
import { quotedQuestion } from "./quotedQuestion.ts"
import type { Question, Scene } from "./Scene.ts"
import { scenes } from "./scenes.ts"

/** Which scene answers, by what is asked and by the scenes of the answers before it. */
export function chooseScene(
  text: string,
  earlierScenes: readonly (string | undefined)[],
  wishes = usualWishes,
  connectorUse?: ConnectorUse,
  passages?: readonly Passage[],
  meeting?: MeetingWords
): { readonly scene: Scene; readonly question: Question } {
  const last = scenes.find(({ name }) => name === earlierScenes.at(-1))
  // Empty `passages` count only after the patterns: "cheese box" still gets its own scene, while
  // words that no scene asks for go to `libraries`.
  const scene =
    (connectorUse && connectors) ??
    (passages && passages.length > 0 ? libraries : undefined) ??
    (meeting && meetingScene) ??
    scenes.find(({ asksFor }) => asksFor.test(text)) ??
    (passages && libraries) ??
    (last?.goesOnWith?.test(text) ? last : quotedQuestion)
  // Counts over the whole chat, not just in a row, so a scene resumes where it stopped.
  const earlier = earlierScenes.filter((name) => name === scene.name).length
  return { scene, question: { text, earlier, wishes, connectorUse, passages, meeting } }
}
