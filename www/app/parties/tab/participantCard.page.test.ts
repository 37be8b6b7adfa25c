/*
 * Mounts the card with a minimal party and checks what its buttons hand to `onOpen`.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Participant } from '../../entities/participant.ts'
import { showPage } from '../../testing/showPage.ts'
import ParticipantCard from './ParticipantCard.vue'

test('a party’s card leads to the party, and each list in it to the entries that it names', async () => {
  const onOpen = vi.fn()
  const party = {
    id: '1',
    type_label: 'Vehicle owner',
    name1: 'Weidmann',
    address: { contacts: [] },
    contact_person: [{ name1: 'Jo Berg' }],
    bodyshop_details: [{ title: 'Fleet rates' }],
  }
  const page = await showPage(ParticipantCard, {
    props: {
      participant: { entity: party } as unknown as Participant,
      readOnly: false,
      isOpen: true,
      isOpening: false,
      onOpen,
    },
  })
  onTestFinished(page.close)
  // Each button is found by a text within it; a name that no button shows ends the test with an
  // error at the click.
  for (const name of ['Weidmann', 'Jo Berg', 'Fleet rates'])
    [...page.root.querySelectorAll('button')].find(({ innerText }) => innerText.includes(name))!.click()
  // The calls stand in click order: no argument for the party itself, then the name of the list.
  expect(onOpen.mock.calls).toEqual([[], ['contacts'], ['body-shops']])
})
