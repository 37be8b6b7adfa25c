import type { Language } from './handler.ts'

/** A page to read or print, of texts that are markup already. */
export const page = (title: string, content: string, language: Language = 'en'): string => `<!doctype html>
<html lang="${language}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>
  body { max-width: 900px; margin: 32px auto; padding: 0 16px; font: 16px/1.4 system-ui, sans-serif }
  table { width: 100%; margin-top: 24px; border-collapse: collapse }
  th, td { padding: 6px 8px; border-bottom: 1px solid #c9d2d8; text-align: left }
  h2 { margin: 32px 0 0; font-size: 18px }
</style>
<h1>${title}</h1>
${content}
</html>`
