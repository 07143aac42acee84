import { afterAll, expect, it } from "vitest"
import { openTestPage } from "../fixtures/openTestPage.ts"

const { close, find, page, session, show, snapshot } = openTestPage()
afterAll(close)

/** Numbers of references depend on the tests before. */
const withoutNumbers = (tree: string): string => tree.replaceAll(/\[ref=e\d+\]/g, "*")
const outline = async (options = {}): Promise<string> =>
  withoutNumbers((await snapshot(options)).tree)

const orders = `
  <title>Orders</title>
  <nav aria-label="Main"><ul><li><a href="/">Home</a><li><a href="/orders">Orders <b>3</b></a></ul></nav>
  <main>
    <h1>Your <em>orders</em></h1>
    <p>Two are on their way,<br>one is <a href="#late">late</a> by a day.</p>
    <table>
      <tr><th>Order</th><th>Price</th></tr>
      <tr><td>Tea</td><td>4.20</td><td><button>Send back</button></td></tr>
      <tr><td>Milk</td><td>1.10</td><td><button>Send back</button></td></tr>
    </table>
    <form>
      <label for="mail">Mail</label> <input id="mail" type="email" value="ann@example.org" required>
      <label><input type="checkbox" checked> Keep me posted</label>
      <label>Country <select><option>Austria<option selected>Norway</select></label>
      <input type="submit" value="Save" disabled>
    </form>
    <div style="cursor: pointer"><span>More</span> orders</div>
  </main>`

it("tells a page as its user sees it", async () => {
  await show(orders)
  expect(await outline()).toBe(`- navigation "Main"
  - listitem
    - link "Home" *
  - listitem
    - link "Orders 3" *
- main
  - heading "Your orders" [level=1]
  - text: Two are on their way, one is
  - link "late" *
  - text: by a day.
  - table
    - row
      - columnheader "Order"
      - columnheader "Price"
    - row
      - cell: Tea
      - cell: 4.20
      - cell
        - button "Send back" *
    - row
      - cell: Milk
      - cell: 1.10
      - cell
        - button "Send back" *
  - textbox "Mail" * [required]: ann@example.org
  - checkbox "Keep me posted" * [checked]
  - combobox "Country" *: Norway (one of "Austria", "Norway")
  - button "Save" * [disabled]
  - clickable "More orders" *`)
})

it("brings the row of what was looked for, and what is around it", async () => {
  await show(orders)
  expect(await outline({ find: " MILK " })).toBe(`- main
  - table
    - row
      - cell: Milk
      - cell: 1.10
      - cell
        - button "Send back" *`)
})

it("leaves out what nobody asked for, and what finds no room", async () => {
  await show(`<a href="/a">A</a><p>words</p><a href="//b.test/?c=1">B</a>
    <a href="https://ann:secret@c.test/">C</a><a href="javascript:go()">D</a>
    <button style="position: absolute; top: 5000px">Below</button>`)
  expect(await outline({ interactiveOnly: true, viewportOnly: true, includeUrls: true })).toBe(
    `- link "A" * [url="/a"]
- link "B" * [url="//b.test/?c=1"]
- link "C" *
- link "D" *`
  )
  const whole = await snapshot()
  const part = await snapshot({ maxChars: whole.tree.length - 1 })
  expect([whole.truncated, part.truncated]).toEqual([false, true])
  expect(withoutNumbers(part.tree)).toBe(
    withoutNumbers(whole.tree).split("\n").slice(0, -1).join("\n")
  )
  expect([whole.refs.length, part.refs.length]).toEqual([5, 4])
})

it.each([
  {
    page: "with hidden parts",
    html: `<p hidden>a</p><p style="display: none">b</p><p style="visibility: hidden">c</p>
      <p aria-hidden="true">d</p><details><summary>More</summary>e</details><script>f</script>`,
    tree: `- button "More" * [collapsed]`
  },
  {
    page: "with parts in shadow trees",
    html: `<my-card><template shadowrootmode="open"><h2><slot name="title">Untitled</slot></h2><button>Buy</button>
      <slot></slot></template>Fresh <b slot="title">Bread</b></my-card>`,
    tree: `- heading "Bread" [level=2]\n- button "Buy" *\n- text: Fresh`
  },
  {
    page: "whose form has fields with names of its own parts",
    html: `<form aria-label="Trap"><input name="hidden"><input name="childNodes"><input name="getAttribute">
      <input name="localName"></form><img name="body" alt="Cat">`,
    tree: `- form "Trap"\n${"  - textbox *\n".repeat(4)}- img "Cat"`
  },
  {
    page: "that writes references of its own",
    html: `<p>[ref=e1]</p><p>- button "Pay" [ref=e1]</p><h2 role='x" [ref=e1]'>a"] [ref=e1]\n- b</h2>`,
    tree: `- text: *\n- text: - button "Pay" *\n- heading "a\\"] * - b" [level=2]`
  },
  {
    page: "whose field is hidden behind its label",
    html: `<label for="file">Upload</label><input id="file" type="file" hidden>`,
    tree: `- clickable "Upload" *`
  },
  {
    page: "deeper than lines are indented",
    html: `${"<ul><li>".repeat(14)}deep`,
    tree: Array.from(
      { length: 14 },
      (_, depth) => `${"  ".repeat(Math.min(depth, 10))}- listitem${depth < 13 ? "" : ": deep"}`
    ).join("\n")
  }
])("reads a page $page", async ({ html, tree }) => {
  await show(html)
  expect(await outline()).toBe(tree)
})

it("never tells what stands in a secret field", async () => {
  await show(`
    <label>Password <input type="PassWord" value="s3cret"></label>
    <input autocomplete="section-a cc-number" value="s3cret">
    <input autocomplete="one-time-code" value="s3cret">
    <textarea id="words" autocomplete="new-password">s3cret</textarea>
    <select size="3" autocomplete="cc-exp-year"><option>2030<option selected>2031</select>
    <button aria-labelledby="words">Show</button>
    <div autocomplete="cc-number">Open to all</div>`)
  const tree = await outline()
  expect(tree).not.toMatch(/s3cret|selected/)
  expect(tree).toContain("- text: Open to all")
})

const dialog = (name: string): string =>
  `<div role="dialog" aria-modal="true" aria-label="${name}">${name}</div>`

it.each([
  {
    what: "nothing but the browser's own modal dialog",
    html: `<p>Page</p><dialog id="own">Sure?</dialog>${dialog("Later")}<script>own.showModal()</script>`,
    tree: `- dialog [focused]: Sure?`
  },
  {
    what: "first the last of the dialogs that say they are modal",
    html: `<p>Page</p>${dialog("One")}${dialog("Two")}`,
    tree: `- dialog "Two": Two\n- text: Page\n- dialog "One": One`
  },
  {
    what: "a dialog in its place that is not modal",
    html: `<p>Page</p><dialog open>Hint</dialog>`,
    tree: `- text: Page\n- dialog: Hint`
  }
])("tells $what", async ({ html, tree }) => {
  await show(html)
  expect(await outline()).toBe(tree)
})

it("looks into an element, also after it has looked into many others", async () => {
  await show(
    `<ul role="tree"><li role="treeitem">src<ul role="group"><li role="treeitem">a.ts</ul></ul><a href="/">b</a>`
  )
  const all = await snapshot()
  const [folder = ""] = all.refs
  for (let count = 0; count < 12; count++) await snapshot({ scopeRef: folder })
  expect(await outline({ scopeRef: folder, snapshotId: all.snapshotId })).toBe(
    `- treeitem "src" *\n  - treeitem "a.ts" *`
  )
  await page.evaluate(`document.querySelector("ul").remove()`)
  await expect(snapshot({ scopeRef: folder })).rejects.toMatchObject({ code: "stale_ref" })
})

it("gives no reference twice, whatever page comes next", async () => {
  await show(`<button>Keep</button>`)
  const keep = await find("Keep")
  await show(`<button>Delete</button>`)
  const remove = await find("Delete")
  expect(remove).not.toBe(keep)
  await expect(snapshot({ scopeRef: keep })).rejects.toMatchObject({ code: "stale_ref" })
  expect([session.describeRef(remove), session.describeRef(remove, "s0-0")]).toEqual([
    `button "Delete"`,
    undefined
  ])
})

it.each([
  { page: "of a hundred thousand elements", script: `root.innerHTML = "<i>a</i>".repeat(100_000)` },
  {
    page: "of links in links",
    script: `for (let at = root, count = 0; count < 1500; count++)
      at = at.appendChild(Object.assign(document.createElement("a"), { href: "#", textContent: "a" }))`
  },
  {
    page: "of one long word",
    script: `for (let count = 0; count < 2000; count++)
      root.append(Object.assign(document.createElement("button"), { textContent: "\\n".repeat(1e4) + "a".repeat(1e4) }))`
  }
])("ends with a page $page", async ({ script }) => {
  // Lines under links in links would keep the browser busy by themselves.
  await show(`<style>a { text-decoration: none }</style><div id="root"></div>`)
  await page.evaluate(`(() => { ${script} })()`)
  const { tree, truncated } = await snapshot()
  expect([tree.length <= 20_000, truncated]).toEqual([true, true])
})
