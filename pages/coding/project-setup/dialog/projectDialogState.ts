/*
 * Holds the rules by which the project dialog moves between its steps, as a pure reducer over a
 * state that can be checked by a schema and stored. The draft, the last proposed name and the last
 * scope go along through every step, while fields such as the selection or the form's origin
 * belong to one step and are dropped on leaving it. Choosing a folder or repositories also
 * proposes a name, which replaces an earlier proposal but not a typed name. Actions that do not
 * fit the current step give back the same state object.
 */
import { z } from "zod"
import { getLocalFolderMentionLabel } from "#shared/helpers/local-folders/index.ts"
import { RepositoryDraftSchema, type RepositoryDraft } from "#shared/service/code/projects.ts"
import { PROJECT_NAME_MAX_LENGTH } from "../../projects/index.ts"
import {
  getRepoDraftFullName,
  type RepositorySelection
} from "../repositories/listing/repositorySelection.ts"
import type { RepositoryScope } from "../repositories/picker/repositoryScopes.ts"

/**
 * Where "back" leads from the form: to the start or to the repository picker. Null means that
 * there is nothing to go back to, which nextAutoName also takes as the sign of a project that
 * exists already.
 */
const FormOriginSchema = z.enum(["start", "select_repositories"]).nullable()

const ScopeSchema = z.object({
  provider: z.enum(["github", "gitlab"]),
  ref: z.object({ installationId: z.string() }),
  name: z.string(),
  avatarUrl: z.string().nullish()
})

const dataShape = {
  draft: z.object({
    name: z.string(),
    instructions: z.string().optional(),
    repositories: z.array(RepositoryDraftSchema),
    /** A folder of this machine that the project is to have. */
    rootPath: z.string().optional()
  }),
  /** The name that the dialog proposed last. */
  autoName: z.string(),
  lastScope: ScopeSchema.nullable()
}

/** As it is kept while the dialog is open: the app may end. */
export const ProjectDialogStateSchema = z.discriminatedUnion("step", [
  z.object({ ...dataShape, step: z.literal("start") }),
  z.object({
    ...dataShape,
    step: z.literal("select_repositories"),
    selection: z.array(RepositoryDraftSchema),
    /** What the form after it will say of where it came from. */
    leadsTo: FormOriginSchema
  }),
  z.object({ ...dataShape, step: z.literal("form"), cameFrom: FormOriginSchema }),
  z.object({ ...dataShape, step: z.literal("dangerous_area") })
])

export type ProjectDialogState = z.infer<typeof ProjectDialogStateSchema>
/**
 * What the steps have in common, and so what may be carried from any of them to any other.
 */
export type ProjectDialogData = Pick<ProjectDialogState, "draft" | "autoName" | "lastScope">
export type ProjectDialogDraft = ProjectDialogData["draft"]

export type ProjectDialogAction =
  | { readonly type: "folder_selected"; readonly rootPath: string }
  | { readonly type: "folder_removed" | "picker_opened" | "picker_left" | "went_back" }
  | { readonly type: "danger_entered" }
  | {
      readonly type: "texts_changed"
      readonly texts: Partial<Pick<ProjectDialogDraft, "name" | "instructions">>
    }
  | { readonly type: "repository_removed"; readonly fullName: string }
  | { readonly type: "selection_changed"; readonly selection: readonly RepositoryDraft[] }
  | { readonly type: "scope_picked"; readonly scope: RepositoryScope }
  | { readonly type: "repositories_selected"; readonly selection: RepositorySelection }

/**
 * useKeptDialogState compares with this very object to tell whether anything was entered, so it
 * must not be copied or changed in place.
 */
export const emptyDialog: ProjectDialogState = {
  step: "start",
  draft: { name: "", repositories: [] },
  autoName: "",
  lastScope: null
}

export function reduceProjectDialog(
  state: ProjectDialogState,
  action: ProjectDialogAction
): ProjectDialogState {
  const { draft } = state
  switch (action.type) {
    case "folder_selected": {
      // From the start a folder is enough to go on to the form. In any other step only the draft
      // changes and the step stays.
      const changed = withFolder(state, action.rootPath)
      return state.step === "start" ? { ...changed, step: "form", cameFrom: "start" } : changed
    }
    case "folder_removed":
      return withFolder(state, undefined)
    case "texts_changed":
      return { ...state, draft: { ...draft, ...action.texts } }
    case "repository_removed": {
      // Repositories are told apart by their full name, so two of the same name under different
      // owners are not confused.
      const isOther = (each: RepositoryDraft) => getRepoDraftFullName(each) !== action.fullName
      const repositories = draft.repositories.filter(isOther)
      return {
        ...state,
        ...applyRepositories(state, repositories, nextAutoName(state, repositories))
      }
    }
    case "picker_opened":
      return openRepositoryPicker(state)
    case "selection_changed":
      // The selection stays apart from the draft until it is confirmed. Leaving the picker
      // therefore discards it without any undoing.
      return state.step === "select_repositories"
        ? { ...state, selection: [...action.selection] }
        : state
    case "scope_picked":
      return { ...state, lastScope: action.scope }
    case "picker_left":
      return state.step === "select_repositories" ? leavePicker(state) : state
    case "repositories_selected": {
      const { selection } = action
      // What counts is the selection that comes with the action, not the one kept in the state.
      if (
        state.step !== "select_repositories" ||
        !isRepositorySelectionAccepted(state, selection)
      ) {
        return state
      }
      const { repositories } = selection
      const data = applyRepositories(state, repositories, nextAutoName(state, repositories))
      return { ...data, step: "form", cameFrom: state.leadsTo }
    }
    case "danger_entered":
      // The form's origin is lost here, and goBack returns to a form with the origin null.
      return { ...dataOf(state), step: "dangerous_area" }
    default:
      // Only "went_back" gets here. A new action type without a case of its own would act as going
      // back, with no complaint from the compiler.
      return goBack(state)
  }
}

export function goBack(state: ProjectDialogState): ProjectDialogState {
  if (state.step === "dangerous_area") return { ...dataOf(state), step: "form", cameFrom: null }
  // The picker is not left this way but by "picker_left", and the start has nothing before it.
  if (state.step !== "form") return state
  if (state.cameFrom === "start") return { ...dataOf(state), step: "start" }
  return state.cameFrom === "select_repositories" ? openRepositoryPicker(state) : state
}

/**
 * The selection begins as a copy of what the draft has. The form's origin is handed on through
 * leadsTo: start, form, picker and form again still ends in a form whose "back" leads to the
 * start. Opened from the start itself, the picker becomes the origin of the form that follows.
 */
export const openRepositoryPicker = (state: ProjectDialogState): ProjectDialogState => ({
  ...dataOf(state),
  step: "select_repositories",
  selection: state.draft.repositories,
  leadsTo: state.step === "form" ? state.cameFrom : "select_repositories"
})

/** A project needs a name of its own, or something that gives it one. */
export const isRepositorySelectionAccepted = (
  { step, draft }: ProjectDialogState,
  { repositories }: RepositorySelection
): boolean =>
  step === "select_repositories" &&
  (repositories.length > 0 || draft.repositories.length > 0 || draft.rootPath !== undefined)

/** A name that somebody has typed stays, and a proposed one follows what was chosen. */
export function applyRepositories(
  { draft, autoName, lastScope }: ProjectDialogData,
  repositories: readonly RepositoryDraft[],
  nextAutoName: string
): ProjectDialogData {
  const name = chooseName(draft.name, autoName, nextAutoName)
  return {
    draft: { ...draft, name, repositories: [...repositories] },
    autoName: nextAutoName,
    lastScope
  }
}

/**
 * If "shop-0040" was proposed and is still there, a new proposal "web-shop" replaces it, whereas
 * "Till" stays. Blank text counts as no name, and a typed name equal to the proposal counts as
 * proposed.
 */
const chooseName = (name: string, autoName: string, nextAutoName: string): string =>
  name.trim() !== "" && name !== autoName ? name : nextAutoName

/** A project that there is already keeps its name. */
function nextAutoName(state: ProjectDialogState, repositories: readonly RepositoryDraft[]): string {
  // The origin null is found in cameFrom while in the form and in leadsTo while in the picker, so
  // both have to be asked.
  const isEditing =
    (state.step === "form" && state.cameFrom === null) ||
    (state.step === "select_repositories" && state.leadsTo === null)
  return isEditing ? state.autoName : proposeName(state.draft, repositories)
}

/**
 * A folder goes before repositories: "/home/nora/web-shop" together with shop-0003 gives
 * "web-shop". Without a folder the first repository names the project, and with neither the
 * proposal is empty. It is cut to the longest name allowed.
 */
const proposeName = (
  { rootPath }: Pick<ProjectDialogDraft, "rootPath">,
  [first]: readonly RepositoryDraft[]
): string => {
  const name = rootPath === undefined ? first?.repoName : getLocalFolderMentionLabel(rootPath)
  return (name ?? "").slice(0, PROJECT_NAME_MAX_LENGTH)
}

function withFolder<State extends ProjectDialogState>(
  state: State,
  rootPath: string | undefined
): State {
  // The old path is taken out first and put back only if there is a new one, so that a draft
  // without a folder has no such key at all.
  const { rootPath: _, ...others } = state.draft
  const draft = { ...others, ...(rootPath !== undefined && { rootPath }) }
  const autoName = proposeName(draft, draft.repositories)
  const name = chooseName(draft.name, state.autoName, autoName)
  return { ...state, draft: { ...draft, name }, autoName }
}

function leavePicker(
  state: Extract<ProjectDialogState, { readonly step: "select_repositories" }>
): ProjectDialogState {
  // The draft is untouched by leaving. A picker that was opened from the start goes back there,
  // and any other returns to the form with the origin it had.
  const data = dataOf(state)
  return state.leadsTo === "select_repositories"
    ? { ...data, step: "start" }
    : { ...data, step: "form", cameFrom: state.leadsTo }
}

const dataOf = ({ draft, autoName, lastScope }: ProjectDialogData): ProjectDialogData => ({
  draft,
  autoName,
  lastScope
})
