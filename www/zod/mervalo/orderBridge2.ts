/** The orders of a calculation with parts partners: sent or exported, fetched or imported, and taken into the calculation. */
import { dialogHelper } from '../calcResult/util/dialogHelper.ts'
import type { Dialog } from '../global/dialog.ts'
import { createElement, markup } from '../global/markup.ts'
import { openPageDialog } from '../global/pageDialogs.ts'
import { noticeRemover } from '../global/statusPanel.ts'
import { message } from '../global/zavInstance.ts'
import { use } from '../modules.ts'
import { downloadDocument, isExcelFile, readFileAsBase64 } from './orderBridge2/files.ts'
import { listView } from './orderBridge2/listView.ts'
import { obstacleToSending, OrderBook } from './orderBridge2/orderBook.ts'
import { actionModes, type ActionReply, type ZavOrderData } from './orderBridge2/orderFormula.ts'
import { orderView } from './orderBridge2/orderView.ts'
import { checkUserAgreement, chooseImportFiles, showMessage } from './orderBridge2/questions.ts'

interface Options {
  /** Goes with every request. */
  id: string
  /** What to draw into, in place of a dialog. */
  container?: HTMLElement
}

/** Nobody waits for it to be closed. */
const tell = (keyOrText: string): void => void showMessage(keyOrText)
const tellRefusal = ({ error }: ActionReply): void => tell(error || 'vehicleRepair.lbl.partsKorb.unconfirmed')

/** Undefined when there is none, of which the user knows. */
async function importedFile(): Promise<string | undefined> {
  const files = await chooseImportFiles()
  if (!files) return undefined
  if (files.length !== 1 || !isExcelFile(files[0]!)) return void tell('vehicleRepair.orderbridge.lbl.error.noExcel')
  return readFileAsBase64(files[0]!).catch(() => void tell('vehicleRepair.orderbridge.lbl.error.unreadable'))
}

class OrderBridge {
  readonly data = new OrderBook('')
  #container: HTMLElement | undefined
  #dialog: Dialog | undefined

  async start({ id, container }: Options): Promise<void> {
    this.data.id = id
    this.#container = container
    if (!(await this.data.getData())) return
    if (this.data.orders.length > 0) this.#renderOrderList()
    else await this.#createNewOrder()
  }

  close(): void {
    this.#dialog?.close()
  }

  #show(view: HTMLElement): void {
    if (this.#container) return this.#container.replaceChildren(view)
    if (!this.#dialog?.isOpen) {
      const content = createElement(markup`<div id="obDiv"></div>`)
      this.#dialog = openPageDialog(content, {
        title: message('vehicleRepair.orderbridge.lbl.title'),
        resizable: false,
      })
      dialogHelper.adjustDialogSizeOnWindowResize(content, null, 'auto', 'auto', 'auto', 'auto')
    }
    this.#dialog.content.replaceChildren(view)
    // The button that had the cursor has gone with its view.
    this.#dialog.content.focus()
  }

  /** One order can be ticked from the start. */
  #renderOrderList(chosen?: ZavOrderData): void {
    const commands = {
      create: () => this.#createNewOrder(),
      open: (order: ZavOrderData) => this.#renderOrder(order),
      checkStatus: async (order: ZavOrderData) =>
        (await this.#run(actionModes.checkStatus, order)) && this.#renderOrderList(order),
    }
    this.#show(listView(this.data, commands, chosen))
  }

  #renderOrder(order: ZavOrderData): void {
    this.#show(
      orderView(order, this.data.partners, {
        send: (entered) => this.#sendOrder(order, entered),
        fetch: (entered) => this.#fetchOrder(entered),
        calculate: (entered) => this.#calculateOrder(entered),
        cancel: () => this.#closeOrder(),
      }),
    )
  }

  /** A list without the order whose answer was lost would lead the user to place it again. */
  async #closeOrder(): Promise<void> {
    if (this.data.isInDoubt) {
      const removeFailure = noticeRemover()
      if (!(await this.data.getData())) return
      removeFailure()
    }
    this.#renderOrderList()
  }

  /** Gives the order as the server now holds it; without one the user has been told why. */
  async #run(mode: number, order: ZavOrderData): Promise<ZavOrderData | undefined> {
    const reply = await this.data.runAction(mode, order)
    if (reply && !reply.zavOrderData) tellRefusal(reply)
    return reply?.zavOrderData
  }

  async #createNewOrder(): Promise<void> {
    const order = await this.data.getOrderData()
    if (order?.orderItems?.length) this.#renderOrder(order)
    else if (order) tell('vehicleRepair.orderbridge.lbl.error.noParts')
  }

  async #sendOrder(received: ZavOrderData, entered: ZavOrderData): Promise<void> {
    const obstacle = obstacleToSending(received, entered)
    if (obstacle) return tell(obstacle)
    if (entered.partner!.consentRequired && !(await checkUserAgreement())) return
    const sent = await this.#run(actionModes.send, entered)
    if (!sent) return
    this.#renderOrderList()
    if (sent.dataFile) downloadDocument(sent.dataFile, `${sent.orderNumber}_export.xlsx`)
    else tell('vehicleRepair.orderbridge.lbl.sent')
  }

  async #fetchOrder(order: ZavOrderData): Promise<void> {
    const dataFile = order.partner?.useFile ? await importedFile() : null
    if (dataFile === undefined) return
    const fetched = await this.#run(actionModes.takeBack, dataFile === null ? order : { ...order, dataFile })
    if (fetched) this.#renderOrder(fetched)
  }

  async #calculateOrder(order: ZavOrderData): Promise<void> {
    if (!(await showMessage('vehicleRepair.orderbridge.lbl.confirm.calculate', true))) return
    const reply = await this.data.runAction(actionModes.calculate, order)
    if (!reply) return
    if (!reply.canCalculate) return tellRefusal(reply)
    this.close()
    await use('vehicleRepair.calcResultMain').recalculate()
    if (reply.note) zavInstance.showInfo(reply.note, true)
  }
}

const widgets = new WeakMap<Element, OrderBridge>()

export const orderBridge2 = {
  /** An element has one widget; a further call starts it again. */
  async create(element: HTMLElement, options: Options): Promise<OrderBridge> {
    const widget = widgets.get(element) ?? new OrderBridge()
    widgets.set(element, widget)
    await widget.start(options)
    return widget
  },
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.orderBridge2': typeof orderBridge2
  }
}
