/** A class that a mix-in can extend: `class VehicleBody extends CaseEntity(RemoteEntity)`. */
// oxlint-disable-next-line typescript/no-explicit-any -- the compiler accepts no other parameter list for mix-ins
export type Constructor<Instance extends object = object> = new (...args: any[]) => Instance
