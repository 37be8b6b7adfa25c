import { ref } from 'vue'
import type { EditorConfig } from '../../richText/config.ts'
import { isRefusal, useSaving } from '../fields/useSaving.ts'
import { isAnswerLost } from '../shell/serverRequests.ts'
import { useServices } from '../useServices.ts'
import type { KeptText } from './keptText.ts'

export interface TextEditParameters {
  /** Message key or finished text. */
  title: string
  text: string
  editorOptions: EditorConfig
  kept: KeptText
  /** `isFinal` says that OK has asked, not the editor's save button. */
  store: (html: string, isFinal: boolean) => unknown
}

interface Editor {
  getData(): string
  pasted(): Promise<unknown>
  setData(html: string): void
}

/** What the dialog around an editor does. The device holds every change until the server has it or the user gives it up. */
export function useTextEditing(
  { text, kept, store, close }: TextEditParameters & { close: (html?: string) => void },
  editor: () => Editor,
) {
  const { messageService } = useServices()
  const saving = useSaving()
  // The server has it after all; only the answer was missing.
  if (kept.find()?.value === text) kept.drop()
  const found = kept.find()
  const model = ref(found?.value ?? text)
  /** Set while the editor shows what an earlier visit has left on the device. */
  const restored = ref(found && { isServerChanged: found.replaces !== text })
  const isChanged = ref(found !== undefined)
  const isClosing = ref(false)
  let onServer = text
  /** The editor's text as it was last heard of. */
  let known = model.value
  let isOver = false

  /** The editor tells of a change once more a moment later, when the text may have been saved or given up. */
  function onChange(html: string): void {
    if (isOver || html === known) return
    known = html
    isChanged.value = true
    kept.note({ replaces: onServer, ...kept.find(), value: html })
    if (saving.state.value === 'saved') saving.forget()
  }

  async function storeOrDoubt(html: string, isFinal: boolean): Promise<unknown> {
    try {
      return await store(html, isFinal)
    } catch (failure) {
      const draft = kept.find()
      if (draft && isAnswerLost(failure)) kept.note({ ...draft, isInDoubt: true })
      throw failure
    }
  }

  async function save(html: string, isFinal: boolean): Promise<boolean> {
    const outcome = await saving.run(async () => {
      const answer = await storeOrDoubt(html, isFinal)
      if (isRefusal(answer)) return answer
      onServer = html
      restored.value = undefined
      const typed = kept.find()?.value ?? html
      isChanged.value = typed !== html
      if (isChanged.value) kept.note({ value: typed, replaces: html })
      else kept.drop()
      return answer
    })
    return outcome === 'saved'
  }

  /** The device must hold exactly what is sent, to know later whether anything newer was typed. */
  function send(html: string, isFinal: boolean): Promise<boolean> {
    if (isChanged.value) onChange(html)
    known = html
    return save(html, isFinal)
  }

  function end(...result: [html?: string]): void {
    isOver = true
    close(...result)
  }

  async function ok(): Promise<void> {
    if (isClosing.value) return
    isClosing.value = true
    await editor().pasted()
    const html = editor().getData()
    if (await send(html, true)) end(html)
    else isClosing.value = false
  }

  async function mayDiscard(): Promise<boolean> {
    const buttons = { ok: { text: 'fields.kept.discard', danger: true }, cancel: { text: 'editor.discard.goOn' } }
    return (await messageService.confirm('editor.discard.Title', 'editor.discard.Text', { buttons })) === 'USER_OK'
  }

  /** Goes back to the last saved text. A server that may hold what is given up gets that text again, or it would send the wrong one. */
  async function discard(): Promise<boolean> {
    if (!(await mayDiscard())) return false
    model.value = onServer
    editor().setData(onServer)
    restored.value = undefined
    if (kept.find()?.isInDoubt) return send(editor().getData(), false)
    known = editor().getData()
    kept.drop()
    isChanged.value = false
    saving.forget()
    return true
  }

  async function cancel(): Promise<void> {
    await editor().pasted()
    if (!isChanged.value || (await discard())) end()
  }

  const saveFn = (html: string): void => void send(html, false)
  return { model, restored, isClosing, state: saving.state, onChange, saveFn, ok, cancel, discard }
}
