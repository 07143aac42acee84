/**
 * Every diagram carries it, so it is short, and at its root: a style sheet of its own would have the whole
 * page styled anew for each diagram. What stands after the comma is for viewers that set no colours.
 * `--_t` text, `--_m` muted text, `--_l` lines, `--_b` borders, `--_r` the lines of a grid, `--_n` nodes,
 * `--_a` bands, `--_g` ground, `--_c` accent, `--_1` to `--_8` series, `--_tw` the weight of titles.
 * The page's own borders and grounds part what stands beside each other; here they have to be followed, so
 * they get some of the colour of lines.
 */
export const rootStyle =
  "--_t:var(--tavrin-fg,#211e1b);--_m:var(--tavrin-muted,#68645e);" +
  "--_l:var(--tavrin-line,#4e4a45);" +
  "--_r:color-mix(in srgb,var(--_l) 20%,var(--tavrin-border,#d4d1cc));" +
  "--_b:color-mix(in srgb,var(--_l) 50%,var(--_r));--_n:var(--tavrin-surface,#f9f8f5);" +
  "--_a:color-mix(in srgb,var(--_l) 6%,var(--tavrin-surface-alt,#f2f0ec));" +
  "--_g:var(--tavrin-bg,#fff);--_c:var(--tavrin-accent,#c2571b);" +
  "--_1:var(--tavrin-series-1,#116d5c);--_2:var(--tavrin-series-2,#e46b37);" +
  "--_3:var(--tavrin-series-3,#3258a0);--_4:var(--tavrin-series-4,#ba8b25);" +
  "--_5:var(--tavrin-series-5,#853566);--_6:var(--tavrin-series-6,#3299bc);" +
  "--_7:var(--tavrin-series-7,#60813a);--_8:var(--tavrin-series-8,#6d4933);--_tw:640;" +
  "direction:ltr;fill:var(--_t);font-family:var(--tavrin-font,system-ui,sans-serif);max-width:100%;height:auto"
