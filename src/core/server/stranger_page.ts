/** What a browser without the key sees: where the right address stands, and nothing of the diary. */
export const strangerPage = `<!doctype html>
<html lang="en">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width, initial-scale=1">
  <title>CalvorinDiary</title>
  <style>
    :root { color-scheme: light dark }
    body { margin: 0; min-height: 100vh; display: grid; place-content: center; padding: 24px; box-sizing: border-box;
      font: 17px/1.6 system-ui, sans-serif; background: light-dark(#fff, #0e0e0f); color: light-dark(#231a16, #f1dfd9) }
    main { max-width: 34em }
    svg { width: 40px; color: #ff5e03 }
    code { font-size: .9em; padding: 2px 6px; border-radius: 6px; background: light-dark(#ffede6, #46281d) }
  </style>
  <main>
    <svg viewBox="0 0 24 24" aria-hidden="true"><path fill="currentColor" d="M11.74 2.65A10 10 0 0 1 19.85 14.24A10 10 0 0 1 12.22 22.25A0.7 0.7 0 0 1 11.37 21.48A5 5 0 0 0 8.13 16.12A7 7 0 0 1 3.63 8.33A7 7 0 0 1 11.74 2.65Z"/></svg>
    <p>This diary is locked to everyone but its owner. Its full address stands in the window where the diary was
    started, in the line that begins with <code>ready</code>. Open that address once; afterwards this one works too.</p>
    <p lang="zh">这本日记只为主人打开。完整的地址在启动日记的那个窗口里，以 <code>ready</code> 开头的那一行。打开一次之后，现在这个地址也就能用了。</p>
  </main>
</html>
`
