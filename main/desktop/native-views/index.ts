export { findNativeViewCommand, type NativeViewKeys } from "./findNativeViewCommand.ts"
export { nativeViewBounds } from "./nativeViewBounds.ts"
export { restrictSession, type ViewSession } from "./restrictSession.ts"
export { searchedView, type SearchableView, type SearchedView } from "./searchedView.ts"
