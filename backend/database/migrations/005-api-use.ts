// `day` is a UTC date. `callerId` is 0 for nobody, and so names no owner.
export const API_USE_TABLE = `
  CREATE TABLE api_use (
    day TEXT NOT NULL,
    callerId INTEGER NOT NULL,
    ip TEXT NOT NULL,
    reqGetVarApi INTEGER NOT NULL,
    reqPostVarApi INTEGER NOT NULL,
    varPostVarApi INTEGER NOT NULL,
    PRIMARY KEY (day, callerId, ip)
  ) STRICT, WITHOUT ROWID;
  CREATE INDEX api_use_by_caller ON api_use (callerId, day);
`;
