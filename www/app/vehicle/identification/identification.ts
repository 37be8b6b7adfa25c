/*
 * Leads one vehicle of a case from open to locked. `init` binds the vehicle, builds its fields and
 * fills them, from the search tree while it is open and from the record once it is locked. The way
 * there runs through named story steps: compile the code, reload the case, settle the market
 * index, ask for the construction time, refresh. Requests go out through `$needs.helper` and
 * questions through `$needs.modals`. Since the case record is the shared state, steps that change
 * it on the server are followed by a reload before the next step reads it.
 */
import type { CaseAnswer } from '../../entities/case.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import type { ResultCodeEnvelope, StatusEnvelope } from '../../shell/types.ts'
import { IDENTIFICATION_METHOD } from './constants.ts'
import { composeECode } from './eCode.ts'
import { MarketIndexField } from './field.ts'
import { IdentificationFields } from './fields.ts'
import { NothingToStore } from './helperService.ts'
import { identifyByECode, identifyByKba, identifyByVin } from './queries.ts'
import { IdentificationSearchTree, type IdentifiedVehicle } from './searchTree.ts'
import { createStory, type Stories, type StorySteps } from './stories.ts'
import type { ConstructionTimeOptions, ConstructionTimeSelection, KbaData, KbaVehicleChoice } from './types.ts'

/**
 * Identifies the vehicle of a case. All that lasts is in the case record, and whether the vehicle is locked is the server's word.
 *
 * The identification of a reference vehicle derives from it: `newFieldsCollection` decides whose data all requests mean, and
 * `storyPrefix`, `singleDossierSteps` and `constructionTimeOptions` are there to be replaced as well.
 */
export class VehicleIdentification extends IdentificationSearchTree {
  /**
   * Becomes part of each story's label, as in "STORY: POST_LOCK", so a derived class can be told
   * apart by replacing it.
   */
  readonly storyPrefix: string = 'STORY'
  marketIndex!: MarketIndexField
  /** The fields could not be filled when they were last built. */
  hasFailedToLoad = false
  /** The user's last answer about the construction time, when the server did not take it. */
  refusedTime: ConstructionTimeSelection = {}

  /** To be called on the reactive object, so that screens see what the answers change. */
  async init(vehicle: IdentifiedVehicle): Promise<unknown> {
    this.vehicle = vehicle
    this.method = false
    this.hasFailedToLoad = false
    this.stoppedAt = undefined
    this.fields = this.newFieldsCollection()
    this.marketIndex = new MarketIndexField(this.$needs.helper, this.getCaseId())
    // Remembers the collection of this very run. When a later `init` has replaced `this.fields` in
    // the meantime, a failure of the earlier run must not mark the newer fields as failed.
    const { fields } = this
    try {
      return await this.populateFields()
    } catch (failure) {
      if (fields === this.fields) this.hasFailedToLoad = true
      throw failure
    }
  }

  newFieldsCollection(): IdentificationFields {
    return new IdentificationFields(this.$needs.helper, this.getVehicleData())
  }

  async populateFields(): Promise<unknown> {
    // An open vehicle gets the whole search tree. A locked one shows its fields first and then its
    // market index, with `force`, so that the stored index shows up even if it is not among the
    // options received.
    if (!this.isLocked()) return this.populateSearchTreeFullData()
    this.populateLockedFields()
    return this.populateMarketIndexFullData(true)
  }

  async loadVehicleData(): Promise<void> {
    await this.vehicle.getCase().retrieveData()
  }

  async refreshIdentification(): Promise<void> {
    await this.loadVehicleData()
    // Builds a new field collection and a new `marketIndex`, so references to the former ones are
    // stale after this call.
    await this.init(this.vehicle)
  }

  /** For a request that locks or unlocks the vehicle. When its answer is lost the case tells: gives nothing if it was done. */
  async changeLock<Answer>(request: Promise<Answer>): Promise<Answer | undefined> {
    // Read before the first `await`, to have the state from before the answer. If a vehicle was
    // open, the answer to its lock is lost and the reloaded case says locked, the request counts
    // as done and `undefined` is returned. If the case still says open, the first failure is
    // thrown.
    const wasLocked = this.isLocked()
    try {
      return await request
    } catch (failure) {
      if (!isAnswerLost(failure)) throw failure
      // A reload that fails is only logged. The comparison below still decides, and the caller
      // gets the failure of the request rather than that of the reload.
      await this.loadVehicleData().catch(console.warn)
      if (this.isLocked() === wasLocked) throw failure
      return undefined
    }
  }

  isLocked(): boolean {
    return Boolean(this.getMember('vehicle_locked'))
  }

  canLock(): boolean {
    // A special vehicle needs only its classification groups selected; for others, a field may
    // also have a value in place of a selection.
    return this.isSpecial() ? this.fields.allClassificationGroupsSelected() : this.fields.allSelectedOrHaveValue()
  }

  /** For a vehicle whose names are typed in. */
  async lock(): Promise<void> {
    // A special vehicle has no lock request of its own here: its code is compiled, and then the
    // construction time is stored through `changeLock`. The refresh afterwards runs in both cases,
    // also when the time was refused, because `defineConstructionTime` swallows that failure.
    if (this.isSpecial()) {
      await this.compileECode()
      await this.defineConstructionTime()
    } else {
      await this.changeLock(this.$needs.helper.storeLock(this.getCaseId(), true))
    }
    await this.refreshIdentification()
  }

  removeVehicle(): Promise<ResultCodeEnvelope> {
    // Forgotten before the request goes out, so that the next vehicle's dialog does not open with
    // the time refused for this one.
    this.refusedTime = {}
    // The three flags name the vehicle to remove. The main one is the case in which neither of the
    // others is set: it sends true, false, false, while a phantom sends false, true, false.
    const { phantom, uvt } = this.fields.$flags
    return this.$needs.helper.removeVehicle(this.getCaseId(), !phantom && !uvt, phantom, uvt)
  }

  async removeAndRefreshVehicle(): Promise<void> {
    await this.changeLock(this.removeVehicle())
    await this.refreshIdentification()
  }

  singleDossierSteps(): StorySteps {
    // Each `next` names the step that follows. The reload has to come between compiling and the
    // market indexes, since `retrieveMarketIndexes` looks for a stored index in the case record.
    return {
      RETRIEVE_CLASSIFICATION_GROUPS: { run: () => this.getClassificationGroups(), next: 'COMPILE_E_CODE' },
      COMPILE_E_CODE: { run: () => this.compileECode(), next: 'LOAD_VEHICLE_DATA' },
      LOAD_VEHICLE_DATA: { run: () => this.loadVehicleData(), next: 'RETRIEVE_MARKET_INDEXES' },
      // It goes on by itself once there is a market index.
      RETRIEVE_MARKET_INDEXES: { run: () => this.retrieveMarketIndexes() },
      DEFINE_CONSTRUCTION_TIME: { run: () => this.defineConstructionTime(), next: 'VEHICLE_LOCKED' },
      VEHICLE_LOCKED: { run: () => this.refreshIdentification() },
    }
  }

  stories(): Stories {
    // Stories are built anew on each call, so they take the prefix and the steps that the object
    // has at that moment, including those a derived class has replaced.
    const story = (name: keyof Stories, steps: StorySteps) =>
      createStory(`${this.storyPrefix}: ${name}`, steps, (work) => this.runDetached(work))
    return {
      SINGLE_DOSSIER: story('SINGLE_DOSSIER', this.singleDossierSteps()),
      MULTI_DOSSIERS: story('MULTI_DOSSIERS', {
        OPEN_DIFFERENCES_MODAL: {
          // The story has to be started with the KBA data as its argument; the cast does not check
          // it.
          run: (data) => this.handleDifferentDossiers(data as KbaData),
          next: 'CHECK_IDENT_SOURCE',
        },
        CHECK_IDENT_SOURCE: { run: () => this.multiDossiersExit() },
      }),
      POST_LOCK: story('POST_LOCK', { LOAD_VEHICLE_DATA: { run: () => this.loadVehicleData() } }),
    }
  }

  async retrieveMarketIndexes(): Promise<void> {
    // Settles the market index in one of four ways. Without options the field hides and the story
    // goes on to the construction time. A single option is taken unasked, even if another is
    // stored. Among several, the stored one is selected and disabled. With none stored the user is
    // asked. So for DE00 and DE01 with DE01 stored, no dialog opens and DE01 is sent.
    const field = this.marketIndex
    const stored = this.getStoredOption(field)
    await field.retrieveOptions()
    if (!field.hasOptions()) {
      field.hide()
      // Detached, so that this step can end without waiting for the dialog and the steps that
      // follow it.
      return this.runDetached(this.stories().SINGLE_DOSSIER('DEFINE_CONSTRUCTION_TIME'))
    }
    field.enable().show()
    if (field.getOptionsCount() === 1) field.setSelected(field.options[0])
    else if (stored) field.setSelected(stored).disable()
    else return this.runDetached(this.askForMarketIndex())
    this.runDetached(this.handleMarketIndexSelected())
  }

  async askForMarketIndex(): Promise<void> {
    // The dialog has already set the selection when it answers USER_OK, so it can be stored right
    // away. After a cancel nothing is stored and the story rests here.
    if ((await this.$needs.modals.openSelectMarketIndexModal(this)) !== 'USER_CANCEL')
      await this.handleMarketIndexSelected()
  }

  async handleMarketIndexSelected(): Promise<void> {
    // Needs a selection in the field. The answer is taken over before the story resumes, so the
    // next steps work with the record that includes the index.
    this.takeOver(await this.marketIndex.store())
    await this.stories().SINGLE_DOSSIER('DEFINE_CONSTRUCTION_TIME')
  }

  async populateMarketIndexFullData(force = false): Promise<void> {
    // Kept for comparison, because `init` may put another field in place while the options are
    // loading. The late answer then belongs to a discarded field and is dropped.
    const field = this.marketIndex
    await field.retrieveOptions()
    if (field !== this.marketIndex) return
    this.populateMarketIndexFromCaseData(force)
    // Shown at this point means that the case has an index, which is displayed but not open to
    // change. Otherwise the field opens for a choice if there are options, and stays hidden if
    // not.
    if (field.isShown()) field.disable()
    else if (field.hasOptions()) field.enable().show()
  }

  /** With `force` the case's market index becomes an option, too. */
  populateMarketIndexFromCaseData(force = false): void {
    const field = this.marketIndex
    const stored = this.getStoredOption(field)
    if (!stored) return void field.hide()
    if (force && !field.hasOption(stored)) field.addOption(stored)
    field.setSelected(stored).show()
  }

  /** For the dialog inside a story, or for the one that corrects the time afterwards. */
  constructionTimeOptions(isCorrection: boolean): ConstructionTimeOptions {
    return { canClose: isCorrection }
  }

  getConstructionTime(): string | undefined {
    return this.getMember(
      this.fields.$flags.phantom ? 'vehicle_construction_time_phantom' : 'vehicle_construction_time',
    )
  }

  askForConstructionTime(isCorrection: boolean) {
    // The replaceable options are spread last, so they win over the locale given here.
    const options = { locale: this.vehicle.getCase().getLocale(), ...this.constructionTimeOptions(isCorrection) }
    // A refused answer is offered again. Its `repair` takes the place of the current time,
    // `appraisal` is left out, and the remaining values, spread last, override those of the case.
    // With `{ repair: '2022-03-01' }` the dialog opens on that date; with `{}` it opens on what
    // the case holds.
    const { repair, appraisal: _, ...refused } = this.refusedTime
    return this.$needs.modals.openSelectConstructionTimeModal(this.getCaseId(), options, {
      vehicle_construction_time_by: this.getMember('vehicle_construction_time_by'),
      vehicle_construction_time_vin: this.getMember('vehicle_construction_time_vin'),
      vehicle_first_registration: this.getMember('vehicle_first_registration'),
      current: repair ?? this.getConstructionTime(),
      ...refused,
    })
  }

  /** Never fails, so that the story goes on to show what the case holds. */
  async defineConstructionTime(): Promise<void> {
    const answer = await this.askForConstructionTime(false)
    // The removal refreshes the identification by itself, so the story does not wait for it.
    if (answer === 'USER_CANCEL_AND_RESET') this.runDetached(this.removeAndRefreshVehicle())
    else await this.storeConstructionTime(answer)
  }

  async editConstructionTime(): Promise<void> {
    const answer = await this.askForConstructionTime(true)
    // Unlike inside the story, a reset here leaves the vehicle alone and only forgets the refused
    // values.
    if (answer === 'USER_CANCEL_AND_RESET') return void (this.refusedTime = {})
    this.$needs.state.loading = true
    try {
      // After a refusal there is no refresh, and the answer stays in `refusedTime` for the next
      // attempt.
      if (await this.storeConstructionTime(answer)) await this.refreshIdentification()
    } finally {
      this.$needs.state.loading = false
    }
  }

  /** Gives whether it was stored. The user is told of a refusal. */
  async storeConstructionTime(selection: ConstructionTimeSelection): Promise<boolean> {
    try {
      await this.changeLock(this.handleConstructionPeriodModalResult(selection))
      this.refusedTime = {}
      return true
    } catch (failure) {
      this.refusedTime = selection
      // Having nothing to store counts as not stored, but gives the user no message.
      if (!(failure instanceof NothingToStore)) this.$needs.tellFailure(failure)
      return false
    }
  }

  handleConstructionPeriodModalResult(selection: ConstructionTimeSelection): Promise<CaseAnswer> {
    return this.$needs.helper.patchConstructionTime(this.getCaseId(), selection, this.fields.$flags.phantom)
  }

  getVIN(): string {
    return this.getMember('vehicle_vin') ?? ''
  }

  getKBA(): string {
    return this.getMember('vehicle_kba_numbers') ?? ''
  }

  areMultipleKBAsProvided(): boolean {
    return this.getKBA().includes(',')
  }

  getECode(): string {
    return this.getMember('vehicle_zav_e_code') ?? ''
  }

  /** Changes the record here only. */
  setECode(code: string): this {
    this.vehicle.getCase().setProperty('vehicle_data.vehicle_zav_e_code', code)
    return this
  }

  generateECodeFromSearchTree(): string {
    return composeECode((name) => this.getMember(name), ' ')
  }

  populateECodeFromSearchTree(): this {
    return this.setECode(this.generateECodeFromSearchTree())
  }

  compileECode(): Promise<StatusEnvelope> {
    return this.$needs.helper.compileECode(this.getCaseId(), this.fields.$flags.phantom, this.fields.$flags.uvt)
  }

  queryECode(): Promise<ResultCodeEnvelope> {
    return this.$needs.helper.queryECode(this.getCaseId())
  }

  runVINIdentification(): Promise<void> {
    return identifyByVin(this)
  }

  kbaCodeCheck(): Promise<void> {
    return identifyByKba(this)
  }

  runECodeIdentification(): Promise<void> {
    return identifyByECode(this)
  }

  requestVINUnlock(): Promise<ResultCodeEnvelope> {
    return this.$needs.helper.requestVINUnlock(this.getCaseId())
  }

  handleKBAResult(choice: KbaVehicleChoice): Promise<CaseAnswer> {
    // An empty choice keeps the code that the record has. Otherwise the new code must be set
    // first, since `getECode` below reads it back for the request.
    if (Object.keys(choice).length > 0) this.setECode(composeECode((name) => choice[name], '0'))
    const isAutomatic = this.autoIdentificationInProgress()
    return this.$needs.helper.handleKBAResult(this.getCaseId(), choice, this.getECode(), isAutomatic)
  }

  /** Stores one candidate. What it leaves open, the user chooses in the search tree. */
  async handleSingleDossier(choice: KbaVehicleChoice): Promise<void> {
    // The order matters: the candidate is stored, the case reloaded, and only then is the tree
    // filled from it and its selection stored. The story goes on to compile the code only if no
    // field was left open.
    await this.handleKBAResult(choice)
    await this.loadVehicleData()
    await this.populateSearchTreeFullData()
    this.takeOver(await this.fields.storeSelected(this.autoIdentificationInProgress()))
    if (this.allSearchTreeFieldsSelected()) await this.stories().SINGLE_DOSSIER('COMPILE_E_CODE')
  }

  async handleDifferentDossiers(kbaData: KbaData): Promise<void> {
    const locale = this.vehicle.getCase().getLocale()
    const choice = await this.$needs.messageService.kbaDialog({ title: 'case.kbaDialogHeader', kbaData, locale })
    // Closing the dialog without a choice stores nothing.
    if (choice) await this.handleSingleDossier(choice)
  }

  async multiDossiersExit(): Promise<void> {
    // Only a search by VIN ends with another reload of the case; for other methods the story ends
    // here.
    if (this.method === IDENTIFICATION_METHOD.VIN) await this.stories().POST_LOCK('LOAD_VEHICLE_DATA')
  }
}
