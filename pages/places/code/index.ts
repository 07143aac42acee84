export {
  CodeHomeRoutePage,
  HandoffRoutePage,
  LateCodeLayoutFrame,
  LateLocalSession,
  ProjectRoutePage,
  SelfReviewRoutePage,
  SessionRoutePage
} from "./lazyCodePages.ts"

export { useCanUseSporle } from "./self-review/useCanUseSporle.ts"

export { getShownTodoListByItemKey } from "./session-page/notices/shownTodoLists.ts"
