/*
 * Turns a bot's proposal into a project. The button runs the projects.create mutation, and only
 * its success sends the answer to the ask. When creating fails, no answer is sent: the card shows
 * an alert and its button can be pressed again.
 */
import { useMutation } from "@tanstack/react-query"
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { toast } from "../../../base/design-system/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { CommandButton } from "../../../talk/asking/index.ts"
import { useDadiVudTRPC } from "../../procedures/index.ts"
import { projectsKeys } from "../../projects/index.ts"
import { kindLabel } from "../words/kindLabel.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import type { CardProps } from "./AskCard.tsx"
import { KeyCard } from "./KeyCard.tsx"

/** A bot proposes to share its work with others. Making the project is the answer. */
export function ProjectCard({ ask, press, stateOf }: CardProps<"project">) {
  const t = useAskTexts()
  const { item, onAnswer } = ask
  // The id comes with the ask, so another try after a failure names the same project as the first.
  const { emoji, goal, memberIds, name, projectId } = item.project
  const { projects } = useDadiVudTRPC()
  const create = useMutation(
    projects.create.mutationOptions({
      // People who couldn't be added don't make it a failure: a toast gives their number, and the
      // ask is still answered.
      onSuccess({ notAdded }) {
        if (notAdded.length > 0) toast.info(t("project.not_added", { count: notAdded.length }))
        // Not awaited, so the answer below doesn't wait for the project list to load again.
        void queryClient.invalidateQueries({ queryKey: projectsKeys.projects() })
        void onAnswer({ choice: "made", text: null })
      }
    }),
    queryClient
  )
  // Covers the press alone; the button also shows as loading while create is pending.
  const sending = stateOf("main")
  return (
    <KeyCard
      title={<bdi>{kindLabel(item, t)}</bdi>}
      aside={emoji && <span aria-hidden>{emoji}</span>}
    >
      {goal && (
        <p
          dir="auto"
          className="[text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-wrap"
        >
          {showHiddenCharacters(goal)}
        </p>
      )}
      <p className="text-muted">{t("project.people", { count: memberIds.length })}</p>
      {create.isError && (
        <p role="alert" className="text-danger">
          {t("project.failed")}
        </p>
      )}
      <div className="mt-0.5 flex flex-wrap gap-2">
        <CommandButton
          command={boundedCommands.approve}
          {...sending}
          isLoading={sending.isLoading || create.isPending}
          onClick={() =>
            press(() => create.mutate({ projectId, name, goal: goal ?? "", memberIds }), "main")
          }
        >
          {t("project.make")}
        </CommandButton>
      </div>
    </KeyCard>
  )
}
