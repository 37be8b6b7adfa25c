/*
 * Runs edits of a check position through the opened editor and compares what the record shows,
 * what was sent and what the server has stored. Edits of one position wait for each other, so
 * several tests start some together and await them only afterwards, to see how a later entry fares
 * while an earlier one is on its way. Most cases turn on the repair cost: a new one empties the
 * amounts derived from it, while the server decides whether the purchase price amount follows the
 * loss.
 */
import { describe, expect, it, vi } from 'vitest'
import { entryKey, writeEntry } from '../../fields/keptEntries.ts'
import { TrafficLightController } from '../light/trafficLightController.ts'
import { definitionsOf } from '../tab/reportPage.ts'
import { openEditor } from '../testing/openEditor.ts'
import { openReport } from '../testing/openReport.ts'

/**
 * Loss and considered are the derived amounts, which a changed cost empties in this order.
 */
const [cost, loss, considered] = [
  'repair_cost_total',
  'value_red_there_of_above_average',
  'dealer_proc_price_considered',
] as const
/**
 * The failure is told only in the body. By its HTTP status this answer would pass for a success.
 */
const refusal = { kind: 'fail', status: 200, body: { status: 'FAIL' } } as const

describe('saving a field', () => {
  it('marks the position as edited once, and sends only what is no value as null', async () => {
    const { findings, sent } = await openEditor()
    for (const value of [0, '', undefined, Number.NaN]) await findings.saveField(considered, value)
    // Zero and the empty text are values and go out unchanged, while undefined and NaN become
    // null. The first successful send sets the flag on the record, so later ones leave it out.
    expect(sent()).toEqual([
      { [considered]: 0, edited: true },
      ...['', null, null].map((value) => ({ [considered]: value })),
    ])
  })

  it('clears the derived amounts for another repair cost only, and takes the light from the server', async () => {
    const { data, enter, findings, sent, storedPosition } = await openEditor()
    await enter(cost, 400)
    expect(data.state).toBe('RED')
    await Promise.all([enter(loss, 200), enter(considered, 150)])
    // The same cost as the last one stored is no change, so the amounts entered since stay.
    await enter(cost, 400)
    expect(storedPosition()).toMatchObject({ [loss]: 200, [considered]: 150 })

    // Zero is a cost like another: it differs from 400, and so both amounts are emptied by
    // requests of their own after it.
    await enter(cost, 0)
    expect(sent().slice(-3)).toEqual([{ [cost]: 0 }, { [loss]: null }, { [considered]: null }])
    expect(data).toMatchObject({ [loss]: null, [considered]: null })
    expect(findings.cleared).toEqual({ [loss]: 200, [considered]: 150 })
  })

  it('names a typed cost that a calculation has replaced, until the user enters another', async () => {
    const { enter, findings, storedPosition } = await openEditor()
    await enter(cost, 640)
    await findings.takeRepairCost(327.12)
    // An emptied amount that had no value before is noted as undefined, which toEqual passes over.
    // So only the typed cost is seen here.
    expect([storedPosition()[cost], findings.cleared]).toEqual([327.12, { [cost]: 640 }])
    // The second calculation replaces 327.12, which nobody typed. The 640 noted first must
    // therefore stay.
    await findings.takeRepairCost(412)
    expect(findings.cleared).toEqual({ [cost]: 640 })
    await enter(cost, 967.12)
    expect(findings.cleared).toEqual({})
  })

  it('charges a lessee for missing papers', async () => {
    const { editor, enter } = await openEditor(
      'Papers and service record',
      await openReport({ scheme: 'lease-return' }),
    )
    await enter(cost, 80)
    expect(editor.calculationTabHeader.value).toBe('80,00 EUR / Photos: 0')
  })

  it('takes out of the comment what the green light has put there, once there is a cost', async () => {
    const { enter, position, storedPosition, tab, services } = await openEditor()
    const light = TrafficLightController(services, { position, qvCommentGreen: tab.commentGreen() })
    await light.setState('GREEN')
    // The answer turns the light from green to red, and only that change makes the edit take back
    // the green text and send the comment again.
    await enter(cost, 400)
    expect(storedPosition()).toMatchObject({ state: 'RED', comment: { en_GB: '', de_DE: '' } })
  })

  it('keeps what was entered while the cost was on its way, also across a step to the next position', async () => {
    const { data, editor, enter, storedPosition } = await openEditor()
    await enter(considered, 50)
    // The loss is entered after the cost and belongs to it, so it survives. The 50 from before
    // belongs to the old cost and is emptied.
    const saves = [enter(cost, 400), enter(loss, 120)]
    editor.getNextCheckPosition()
    editor.getPrevCheckPosition()
    editor.getNextCheckPosition()
    // The user types on while 400 is being saved. The answer is written only where the field still
    // holds what was sent, so 4005 stays on the screen although 400 is stored.
    data[cost] = 4005
    await Promise.all(saves)
    expect(storedPosition()).toMatchObject({ [cost]: 400, [loss]: 120, [considered]: null })
    expect(data).toMatchObject({ [cost]: 4005, [loss]: 120 })
    // The editor now shows the next position, and the late answers must not land there.
    expect(editor.selectedPosition.value.data).toMatchObject({ [cost]: null, state: 'NONE' })
  })

  it('rejects a refusal that comes with status 200, and clears on the next try', async () => {
    const { control, data, enter, storedPosition } = await openEditor()
    await enter(loss, 80)
    control.disturb('caseStateAssessmentItem', refusal)
    await expect(enter(cost, 400)).rejects.toMatchObject({ status: 200 })
    // The refused save ends before anything is emptied, so the record still holds both typed
    // amounts.
    expect(data).toMatchObject({ [cost]: 400, [loss]: 80 })
    // A cost counts as the last one only once it is stored. So 400 is still new on this try, and
    // the loss is emptied.
    await enter(cost, 400)
    expect(storedPosition()).toMatchObject({ [cost]: 400, [loss]: null })
  })

  it('makes no documents while a position has an entry that the server lacks', async () => {
    const { control, data, editor, closed, page, services, tab, dialogs } = await openEditor()
    const stored = services.storage.getStorage()
    // The entry is kept by route, position and amount, so the key has to name all three.
    const key = entryKey(stored, services.navigation.router.currentRoute.value.path, `${data.id}|${cost}`)
    // A colleague has entered another amount meanwhile.
    writeEntry(stored, key, { label: '', unanswered: [], typed: { value: 9, text: '9', replaces: 8, at: 1 } })
    editor.cancelButton()
    await closed
    expect(page.unsavedPositions).toEqual([data.id])
    await tab.startDocumentGeneration()
    expect((await dialogs.answer()).title).toBe('An entry is not saved')
    expect(control.received('caseStateAssessmentDoc')).toEqual([])
  })
})

describe('text blocks', () => {
  it('join the comment in every language', async () => {
    const { editor, findings, position, storedPosition } = await openEditor()
    const [scratched, dented] = editor.selectedPosition.value.getTextBlocks()!.items
    position.setProperty('comment', 'Door', 'en_GB')
    // An empty translation must add nothing, not even a comma, so the German comment goes straight
    // from the first block to the photo text.
    dented!.setPropertyTranslation('content', '', 'de_DE')
    expect([findings.useTextBlock(scratched), findings.useTextBlock(dented)]).toEqual([true, true])
    findings.useImageTextBlock(editor.imageTextBlocks.value.items[0]!)
    // The blocks change only the record. This one save sends the comment with its languages
    // together.
    await findings.saveText('comment')
    const comment = { en_GB: 'Door, scratched, dented, see photo', de_DE: 'verkratzt, siehe Foto' }
    expect(storedPosition().comment).toEqual(comment)
    expect(position.getPropertyTranslations('comment')).toEqual(comment)
  })

  it.each(['locked', 'foreign'])('and derived amounts do nothing in a %s case', async (reason) => {
    // The editor is told once, when it opens, whether the calculation is foreign. The report must
    // be changed before that.
    const report = await openReport()
    if (reason === 'locked') report.services.caseService.canIEditTheCase = false
    else Object.assign(report.page.calculation!, { not_velmora_calculation: true })
    const { findings, position, sent } = await openEditor('Left side', report)
    expect(findings.useTextBlock(position.getTextBlocks()!.items[0])).toBe(false)
    await findings.calculateValueReduced(cost, 100)
    await findings.copyValueAboveAverage()
    expect([position.getProperty('comment'), sent()]).toEqual(['', []])
  })
})

describe('the loss of value', () => {
  it('is proposed after the new cost has cleared the old one, and can be taken into the purchase price', async () => {
    const { enter, findings, storedPosition, tab } = await openEditor()
    await tab.patch('relative_vehicle_value', 40)
    // The three calls start together but run in turn: the cost empties the loss, 40 percent of 500
    // gives 200, and the copy reads the loss only when its turn comes. Read at the call, it would
    // be too early.
    await Promise.all([enter(cost, 500), findings.calculateValueReduced(cost, 500), findings.copyValueAboveAverage()])
    expect(storedPosition()).toMatchObject({ [cost]: 500, [loss]: 200, [considered]: 200 })
  })

  it('takes along the amount that was taken over from it, also to nothing, and no other', async () => {
    const { data, enter, findings, storedPosition } = await openEditor()
    await enter(loss, 200)
    await findings.copyValueAboveAverage()
    for (const amount of [150, 0, null]) {
      await enter(loss, amount)
      expect([data[considered], storedPosition()[considered]]).toEqual([amount, amount])
    }
    expect(data.state).toBe('NONE')

    await enter(considered, 100)
    // Here the loss only comes to equal an amount that was entered before it. That is no taking
    // over, so the step to 120 leaves 100 alone.
    await enter(loss, 100)
    await enter(loss, 120)
    expect([data[considered], storedPosition()[considered]]).toEqual([100, 100])
  })

  it('comes back with the amount that was taken over from it when all losses are recalculated for a new cost', async () => {
    const { data, dialogs, editor, enter, findings, closed, page, storedPosition, tab } = await openEditor()
    await tab.patch('relative_vehicle_value', 50)
    await enter(cost, 400)
    await enter(loss, 200)
    await findings.copyValueAboveAverage()
    await enter(cost, 900)
    expect([data[loss], data[considered], findings.cleared]).toEqual([null, null, { [loss]: 200, [considered]: 200 }])
    editor.cancelButton()
    await closed
    // The recalculation asks the user first. Awaited alone it would not end, so the answer is
    // given alongside. Half of 900 is 450, for the loss and for the amount once copied from it.
    await Promise.all([tab.recalculateWithRelativeVehicleValue(), dialogs.answer('USER_OK')])
    expect(storedPosition()).toMatchObject({ [loss]: 450, [considered]: 450 })
    expect(page.assessmentData.result_dealer_proc_price_considered).toBe(450)
  })

  it('goes on counting in the purchase price after the repair cost was corrected, where it was taken over there', async () => {
    const { data, enter, findings, storedPosition } = await openEditor()
    await enter(cost, 400)
    await enter(loss, 200)
    await findings.copyValueAboveAverage()
    // The new loss is typed while the cost is on its way.
    await Promise.all([enter(cost, 900), enter(loss, 450)])
    expect([data[considered], storedPosition()[considered]]).toEqual([450, 450])
    // The link to the loss must outlast a second emptying: both amounts go to null, and the next
    // loss of 500 fills both again.
    await enter(cost, 1000)
    expect([data[considered], storedPosition()[considered]]).toEqual([null, null])
    await enter(loss, 500)
    expect([data[considered], storedPosition()[considered]]).toEqual([500, 500])
    // A defect that doesn't count is none that does by its next cost.
    for (const nothing of [null, 0]) {
      await enter(considered, nothing)
      // The cost has to differ each time, since an unchanged one would empty nothing.
      await enter(cost, data[cost]! + 100)
      await enter(loss, 510)
      expect([data[considered], storedPosition()[considered]]).toEqual([null, null])
    }
  })

  it('says nothing of what counts of a corrected cost in the purchase price where more than a loss was entered before', async () => {
    const { data, enter, storedPosition } = await openEditor()
    await enter(cost, 835)
    await enter(considered, 800)
    await enter(cost, 690)
    // The 800 was never taken over from a loss, so after the new cost the loss of 270 does not
    // fill the purchase price.
    await enter(loss, 270)
    expect([data[considered], storedPosition()[considered]]).toEqual([null, null])
    // Entering the very amount of the present loss counts as taking it over, just as the copy
    // does, so it follows to 300.
    await enter(considered, 270)
    await enter(loss, 300)
    expect([data[considered], storedPosition()[considered]], 'taken over').toEqual([300, 300])
  })

  it('stays when the server has no proposal', async () => {
    const { enter, findings, storedPosition, tab, told } = await openEditor()
    await tab.patch('relative_vehicle_value', null)
    // The loss of 70 is entered after the cost, or the cost would have emptied it before the
    // proposal is asked for.
    await Promise.all([enter(cost, 500), enter(loss, 70)])
    await findings.calculateValueReduced(cost, 500)
    expect([storedPosition()[loss], await told()]).toEqual([70, 'No proposal'])
  })

  it('does not look copied when that was refused', async () => {
    const { control, data, enter, findings, services, told } = await openEditor()
    await enter(loss, 70)
    control.disturb('caseStateAssessmentItem', refusal)
    // The copy does not reject as saving a field does. It puts the old amount back and tells the
    // user itself.
    await findings.copyValueAboveAverage()
    expect(data[considered]).toBeNull()
    expect(await told()).toBe(services.i18nService.translate('case.participants.errors.SaveField.Title'))
  })
})

describe('the way through the positions', () => {
  it('passes over an empty definition, and takes the slides along', async () => {
    const report = await openReport({ scheme: 'lease-return' })
    const definitions = definitionsOf(report.page)
    definitions[1]!.data.items = []
    const { editor, page } = await openEditor('Tyres and rims', report)
    // Read anew after each step, because the selected position is replaced on the way.
    const where = () => [
      editor.selectedPosition.value.data.title,
      page.slider.slideIndex,
      editor.modalData.positionIndex,
    ]

    Object.assign(editor.positionTabacc, { active: 'tab2' })
    editor.getNextCheckPosition()
    // The slide is the definition's index plus three: from slide 3 the way leads past the emptied
    // one on 4 to index 2 on slide 5. Stepping this way keeps the open tab.
    expect([...where(), editor.positionTabacc.active]).toEqual(['Engine and gearbox', 5, 0, 'tab2'])
    expect(editor.modalData).toMatchObject({ processDefinitionId: definitions[2]!.data.id, slideIndex: 5 })
    editor.getPrevCheckPosition()
    // Going back enters the earlier definition at its last position, where the step forward had
    // left it.
    expect(where()).toEqual(['Tyres and rims', 3, 7])
    editor.nextButton()
    expect(editor.positionTabacc.active).toBe('tab1')
  })

  it.each([
    ['nextButton', 5],
    ['okButton', 4],
    ['cancelButton', 4],
    ['continueButton', 4],
  ] as const)('ends at the last one by %s on slide %i, also for a double tap', async (button, slide) => {
    const { closed, editor, enter, page, services } = await openEditor('Seats')
    const ok = vi.fn()
    services.events.on('totals:ok', ok)
    // Not awaited, so the cost is still being saved when the editor closes. The total of 90 shows
    // that closing waits for it.
    void enter(cost, 90)
    editor.getNextCheckPosition()
    expect(editor.nextPositionAvailable()).toBe(false)
    editor[button]()
    // The second tap meets an editor that is already closing, and must neither announce the totals
    // again nor move the slide further.
    editor[button]()
    await closed
    expect(ok).toHaveBeenCalledOnce()
    expect([page.slider.slideIndex, page.assessmentData.result_repair_cost_total]).toEqual([slide, 90])
  })
})
