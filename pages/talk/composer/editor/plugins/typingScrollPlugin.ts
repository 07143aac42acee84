import { Plugin, PluginKey, TextSelection } from "prosemirror-state"

const typed = new PluginKey<boolean>("typingScroll")

/**
 * The browser keeps the cursor in view while somebody types. The toolkit's own scrolling would move the
 * page a second time. It has to come last, for it takes what others leave of the typed text.
 */
export function typingScrollPlugin(): Plugin<boolean> {
  return new Plugin<boolean>({
    key: typed,
    state: {
      init: () => false,
      apply: (transaction, wasTyped) =>
        transaction.scrolledIntoView ? transaction.getMeta(typed) === true : wasTyped
    },
    props: {
      handleTextInput(view, _from, _to, _text, createDefault) {
        const { selection } = view.state
        if (!(selection instanceof TextSelection) || !selection.$cursor) return false
        view.dispatch(createDefault().setMeta(typed, true))
        return true
      },
      handleScrollToSelection: ({ state }) => typed.getState(state) === true
    }
  })
}
